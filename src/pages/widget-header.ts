import '../bridge/analytics-facade'
import '../bridge/usage-stats'
import { AnalyticsDispatcher } from '../bridge/analytics-dispatcher'
import { mayEmbed } from '../bridge/embedding'
import { Iframe } from '../bridge/frame-element'
import { forwardLocation } from '../bridge/location-provider'
import { messages } from '../bridge/messages'
import { pageUtils } from '../bridge/page-utils'
import { pellmoraWidget } from '../bridge/pellmora-widget'
import { syncSDKParams } from '../bridge/sdk-params'
import { orvix } from '../client/orvix'
import { CartStore } from '../models/cart-store'
import { orvixObjects } from '../models/orvix-objects'

/** What every page of the widget host begins with, and merchants' pages with an inline store front. */
messages().trustParent(mayEmbed)
Object.assign(pellmoraWidget, { utils: { ...pageUtils(), syncSDKParams }, Iframe })
forwardLocation()
Object.assign(orvix(), { CartStore, AnalyticsDispatcher })
globalThis.OrvixObjects = orvixObjects
