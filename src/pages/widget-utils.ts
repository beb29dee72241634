import '../bridge/analytics/widget-analytics'
import { color_scheme } from '../bridge/colors/color-scheme'
import { mayEmbed } from '../bridge/embedding'
import { forwardLocation } from '../bridge/forward-location'
import { Iframe } from '../bridge/frame-element'
import { pageUtils } from '../bridge/page/page-utils'
import { pellmoraWidget } from '../bridge/pellmora-widget'

/** The page utilities by themselves, for pages of the widget host that ask no backend. */
export const utils = pageUtils(color_scheme)

Object.assign(pellmoraWidget, { utils, Iframe, trustsParent: mayEmbed })
forwardLocation()
