/** The script for pages that use only our analytics. */

import { AnalyticsManager } from '../bridge/analytics/analytics-manager'

// Creating the manager defines `gtag` and `fbq`, which these pages can call directly.
AnalyticsManager.getInstance()
