import type { ColorSchemeMap } from '../../bridge/colors/default-colors'
import { whenSiteSignedOn } from '../../bridge/outer-page/when-site-signed-on'
import { call } from '../../bridge/remote-function'
import { storeIds } from '../../models/store-ids'
import { inBackground } from '../../tools/in-background'
import { BaseWidget } from '../../widgets/base-widget'
import { type ProviderConfig, withDefaultColors } from '../site/provider-config'
import type { WebProvider } from '../site/web-provider'

/** In whose name all requests of the page go to the backend. */
export function sendOrigin(page: { getOrigin(): string }) {
  whenSiteSignedOn(() => inBackground(call('SDK_setClientOrigin', page.getOrigin())))
}

/** What a merchant's code makes to have something of the shop on its page, and what it learns of its site. */
export abstract class Deployer {
  readonly document = document
  /** What the merchant's page has given, until the site's whole configuration is there. */
  config: ProviderConfig
  merchantId?: string
  /** Whether the site's trackers start with it. */
  protected readonly startsTrackers: boolean = true

  constructor(readonly provider: WebProvider) {
    const config = provider.origConfig
    this.config = config as ProviderConfig
    this.merchantId = config.merchantId
    // Those of the site's configuration take their place, where it has any.
    const colors = withDefaultColors(config.colorScheme)
    if (colors) this.setColorScheme(colors)
  }

  abstract getOrigin(): string

  getMerchantId() {
    return this.merchantId ?? ''
  }

  /** The ids of those that the site's configuration knows. */
  protected get siteStores() {
    return storeIds(this.config.merchantConfigs)
  }

  /** For a link to something of a store's: on a site of several it has to say whose that is. */
  protected storeInLink(merchantId?: string) {
    return this.siteStores.length > 1 ? merchantId || this.getMerchantId() : undefined
  }

  get signupMessage() {
    return this.config.signupMessage
  }

  setColorScheme(colors: ColorSchemeMap) {
    BaseWidget.setColorScheme(colors)
  }

  protected async configure() {
    this.config = await this.provider.getConfig()
    this.merchantId = this.config.merchantId
    if (this.startsTrackers) this.provider.analytics.initAnalytics()
    if (this.config.colorScheme) this.setColorScheme(this.config.colorScheme)
  }

  protected sendOrigin() {
    sendOrigin(this)
  }
}
