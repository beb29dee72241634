import { AnalyticsManager } from '../bridge/analytics/analytics-manager'

/**
 * For pages and apps that use only our analytics. The manager is created at once, because it defines `gtag`
 * and `fbq`, which these pages can also call directly.
 */
AnalyticsManager.getInstance()
