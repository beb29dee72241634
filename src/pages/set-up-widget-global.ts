/*
 * Builds the page utilities for one colour scheme, shares them through the global object, and only
 * then starts to forward location calls.
 */
import '../bridge/analytics/widget-analytics'
import type { ColorScheme } from '../bridge/colors/store-colors'
import { mayEmbed } from '../bridge/embedding'
import { forwardLocationCalls } from '../bridge/forward-location-calls'
import { Iframe } from '../bridge/frame-handle'
import { pageUtils } from '../bridge/page/page-utils'
import { pellmoraWidget } from '../bridge/pellmora-widget'

/** Fills the global `pellmoraWidget`, and returns its `utils`. */
export function setUpWidgetGlobal(color_scheme: ColorScheme) {
  const utils = pageUtils(color_scheme)
  // Changes the shared object in place, so properties with other names stay.
  Object.assign(pellmoraWidget, { utils, Iframe, trustsParent: mayEmbed })
  forwardLocationCalls()
  return utils
}
