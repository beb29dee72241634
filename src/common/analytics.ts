import { AnalyticsDispatcher } from '../bridge/analytics/analytics-dispatcher'
import { service } from '../tools/service'

/** What screens tell about their shoppers' ways. */
export const analytics = service(() => new AnalyticsDispatcher())
