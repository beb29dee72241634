import type { ColorSchemeMap } from '../../bridge/colors/default-colors'
import { whenSiteKeyArrives } from '../../bridge/outer-page/when-site-key-arrives'
import { call } from '../../bridge/remote-function'
import { storeIds } from '../../models/store-ids'
import { inBackground } from '../../tools/in-background'
import { BaseWidget } from '../../widgets/base-widget'
import { type ProviderConfig, withDefaultColors } from '../site/provider-config'
import type { WebProvider } from '../site/web-provider'

/** Adds the page's name, like "app://storefront.12" for store 12, to further requests to the backend. */
export function sendPageName(page: { getOrigin(): string }) {
  whenSiteKeyArrives(() => inBackground(call('SDK_setClientOrigin', page.getOrigin())))
}

/**
 * The base of the classes with which merchants' code places parts of the shop on a page. It loads the site's
 * configuration.
 */
export abstract class Deployer {
  /** Not used here, but merchants' code may read it. */
  readonly document = document
  /** Has only the settings from the merchant's page until the site's configuration has loaded. */
  config: ProviderConfig
  /** The id of the page's store, and not of the merchant, who can have several stores. */
  merchantId?: string
  /**
   * Whether this class starts the merchant's Google and Facebook trackers. If nothing on the page starts them,
   * the events that the page reports reach nobody.
   */
  protected readonly startsSiteTrackers: boolean = true

  constructor(
    /** Loads the site's configuration, and places the side menu. */
    readonly provider: WebProvider,
  ) {
    const config = provider.origConfig
    this.config = config as ProviderConfig
    this.merchantId = config.merchantId
    // These are the page's own colours. Later, colours from the site's configuration replace them.
    const colors = withDefaultColors(config.colorScheme)
    if (colors) this.setColorScheme(colors)
  }

  /** This page's name for the backend and analytics, like "app://storefront.12" for store 12. */
  abstract getOrigin(): string

  getMerchantId() {
    return this.merchantId ?? ''
  }

  protected get siteStoreIds() {
    return storeIds(this.config.merchantConfigs)
  }

  /** The store's id for a link. Undefined on a site with a single store, where links don't need the id. */
  protected storeIdForLink(merchantId?: string) {
    return this.siteStoreIds.length > 1 ? merchantId || this.getMerchantId() : undefined
  }

  get signupMessage() {
    return this.config.signupMessage
  }

  setColorScheme(colors: ColorSchemeMap) {
    BaseWidget.setColorScheme(colors)
  }

  /** Loads the site's configuration, and applies it to the page. */
  protected async loadConfig() {
    this.config = await this.provider.getConfig()
    this.merchantId = this.config.merchantId
    if (this.startsSiteTrackers) this.provider.analytics.initAnalytics()
    if (this.config.colorScheme) this.setColorScheme(this.config.colorScheme)
  }

  protected sendPageName() {
    sendPageName(this)
  }
}
