/*
 * Passes the analytics ids in the app's configuration to the shared `AnalyticsManager`, so it must
 * run after `initConfig()`, as it does in `initAppInfo()`.
 */
import { tracker } from '../../../bridge/analytics/analytics-dispatcher'
import { AnalyticsManager } from '../../../bridge/analytics/analytics-manager'
import type { PublicText } from '../../../tools/public-text'
import { settings } from '../../../tools/settings'
import { appConfig } from '../config/app-config-service'

/** Adds the merchant's own analytics accounts, and then sends the event "app loaded". */
export function startTracking() {
  const { facebookPixelIds, googleTrackerIds } = appConfig().getAnalytics()
  const manager = AnalyticsManager.getInstance()
  for (const id of facebookPixelIds) manager.addFacebookPixel(id, settings.facebookAppId)
  manager.addGoogleTrackers(googleTrackerIds)
  // Sent last, so that the merchant's accounts are already added when this event goes out.
  tracker().trackEvent('Startup', 'app loaded', appConfig().getParam('appId') as PublicText)
}
