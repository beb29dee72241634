/*
 * Puts the utilities for a given colour scheme on the shared global object, then turns on location
 * forwarding.
 */
import '../bridge/analytics/widget-analytics'
import type { ColorScheme } from '../bridge/colors/store-colors'
import { mayEmbed } from '../bridge/embedding'
import { forwardLocation } from '../bridge/forward-location'
import { Iframe } from '../bridge/frame-element'
import { pageUtils } from '../bridge/page/page-utils'
import { pellmoraWidget } from '../bridge/pellmora-widget'

export function startUtils(color_scheme: ColorScheme) {
  const utils = pageUtils(color_scheme)
  // Scripts on the page reach `mayEmbed` under the name `trustsParent`.
  Object.assign(pellmoraWidget, { utils, Iframe, trustsParent: mayEmbed })
  forwardLocation()
  return utils
}
