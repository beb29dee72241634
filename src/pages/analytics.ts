import { provideAnalytics } from '../bridge/analytics/analytics-manager'

/** For pages and apps that tell analytics services something themselves, without the rest of the shop. */
provideAnalytics()
