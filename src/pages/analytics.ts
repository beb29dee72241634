import { AnalyticsManager } from '../bridge/analytics/analytics-manager'

/**
 * For pages and apps that tell analytics services something themselves, without the rest of the shop.
 * The manager is made at once: it brings `gtag` and `fbq`, which such pages may also call directly.
 */
AnalyticsManager.getInstance()
