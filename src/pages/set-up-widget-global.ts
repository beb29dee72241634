import '../bridge/analytics/widget-analytics'
import type { ColorSchemeService } from '../bridge/colors/store-colors'
import { mayEmbed } from '../bridge/embedding'
import { forwardLocationCalls } from '../bridge/forward-location-calls'
import { Iframe } from '../bridge/frame-handle'
import { pageUtils } from '../bridge/page/page-utils'
import { pellmoraWidget } from '../bridge/pellmora-widget'

/**
 * Adds the page utilities to the global `pellmoraWidget`, and passes questions about the shopper's location
 * on to the merchant's page. Returns the utilities.
 */
export function setUpWidgetGlobal(color_scheme: ColorSchemeService) {
  const utils = pageUtils(color_scheme)
  Object.assign(pellmoraWidget, { utils, Iframe, trustsParent: mayEmbed })
  forwardLocationCalls()
  return utils
}
