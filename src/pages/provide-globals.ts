/*
 * Adds one member to each of the two global objects, which other functions create and return, and
 * loads the usage statistics module first for its side effects.
 */
import '../bridge/usage-stats'
import { AnalyticsDispatcher } from '../bridge/analytics/analytics-dispatcher'
import type { ColorScheme } from '../bridge/colors/store-colors'
import { syncSDKParams } from '../bridge/sdk-params'
import { orvix } from '../client/orvix'
import { setUpWidgetGlobal } from './set-up-widget-global'

/** Sets up the globals `pellmoraWidget` and `Orvix`, the backend client. */
export function provideGlobals(color_scheme: ColorScheme) {
  Object.assign(setUpWidgetGlobal(color_scheme), { syncSDKParams })
  Object.assign(orvix(), { AnalyticsDispatcher })
}
