import '../bridge/analytics-facade'
import { mayEmbed } from '../bridge/embedding'
import { Iframe } from '../bridge/frame-element'
import { forwardLocation } from '../bridge/location-provider'
import { messages } from '../bridge/messages'
import { pageUtils } from '../bridge/page-utils'
import { pellmoraWidget } from '../bridge/pellmora-widget'

/** The page utilities by themselves, for pages of the widget host that ask no backend. */
export const utils = pageUtils()

messages().trustParent(mayEmbed)
Object.assign(pellmoraWidget, { utils, Iframe })
forwardLocation()
