/** The script for pages that use only our analytics. */

import { AnalyticsManager } from '../bridge/analytics/analytics-manager'

// Creating the manager defines the globals `gtag` and `fbq`, so that scripts on the page can call them.
AnalyticsManager.getInstance()
