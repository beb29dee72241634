import '../bridge/usage-stats'
import { AnalyticsDispatcher } from '../bridge/analytics/analytics-dispatcher'
import { syncSDKParams } from '../bridge/sdk-params'
import { orvix } from '../client/orvix'
import { CartStore } from '../models/cart-store'
import { utils } from './widget-utils'

/** What every page of the widget host begins with. */
Object.assign(utils, { syncSDKParams })
Object.assign(orvix(), { CartStore, AnalyticsDispatcher })
