import '../bridge/analytics/widget-analytics'
import { Iframe } from '../bridge/frame-element'
import { provideLocation } from '../bridge/location-provider'
import { openOuterPage } from '../bridge/outer-page/outer-page'
import { pageUtils } from '../bridge/page/page-utils'
import { pellmoraWidget } from '../bridge/pellmora-widget'

/** The loader: the one script that a merchant adds to a page. */
Object.assign(pellmoraWidget, { utils: pageUtils(), Iframe })
provideLocation()
openOuterPage()
