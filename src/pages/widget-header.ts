import '../bridge/analytics-facade'
import '../bridge/usage-stats'
import { mayEmbed } from '../bridge/embedding'
import { Iframe } from '../bridge/frame-element'
import { forwardLocation } from '../bridge/location-provider'
import { messages } from '../bridge/messages'
import { pageUtils } from '../bridge/page-utils'
import { pellmoraWidget } from '../bridge/pellmora-widget'
import { syncSDKParams } from '../bridge/sdk-params'
import { orvix } from '../client/orvix'

/** What every page of the widget host begins with, and merchants' pages with an inline store front. */
messages().trustParent(mayEmbed)
Object.assign(pellmoraWidget, { utils: { ...pageUtils(), syncSDKParams }, Iframe })
forwardLocation()
orvix()
