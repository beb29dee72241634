import type { AnalyticsAction } from '../../bridge/analytics/analytics-action'
import { AnalyticsManager } from '../../bridge/analytics/analytics-manager'
import {
  collectAnalytics,
  reportToAnalyticsServices,
} from '../../bridge/analytics/collect-analytics'
import { widgetAnalytics } from '../../bridge/analytics/widget-analytics'
import { hasCookies } from '../../bridge/page/cookie-approval'
import { errorLog } from '../../bridge/page/log'
import { getCurrentURL, getQueryStringParam } from '../../bridge/page/page-address'
import { getTimePassed } from '../../bridge/page/time-passed'
import { call } from '../../bridge/remote-function'
import { fetchWebConfig } from '../../bridge/resource-storage'
import { stats } from '../../bridge/usage-stats'
import { asList } from '../../tools/as-list'
import { delay } from '../../tools/delay'
import { toKebabCase } from '../../tools/to-kebab-case'
import { PAGE_PATHS_BY_PANEL } from '../links/page-paths'
import {
  configForStatistics,
  configFromBackend,
  configFromPage,
  type DeployerConfig,
  type ProviderConfig,
  type SideButton,
} from './provider-config'
import { ensureMenu, hasPanelOrPage, placeButton, placeCartButton } from './side-menu'

/** How long to wait before the site's configuration is requested again, in ms. */
const RETRY_DELAY_MS = 2000

/**
 * Loads the site's configuration, starts the site's trackers, and places the side menu. Each `Deployer`, like
 * `Storefront`, has its own `WebProvider`.
 */
export class WebProvider {
  /** The configuration from the merchant's page. */
  readonly origConfig: DeployerConfig
  /** Empty until `getConfig` has resolved. */
  config: ProviderConfig = {}
  /** The name of the class that has this provider, like "StoreFront". */
  readonly widgetName: string
  /** A part of our events' category in Google Analytics: "app://StoreFrontAnalytics.12". */
  readonly google_group: string

  /** The side menu's buttons on a page that uses no configuration from the backend. */
  DEFAULT_SIDE_BUTTONS: readonly string[] = []
  /** If this list has buttons, the side menu has no others, whatever the site's configuration says. */
  LIMIT_SIDE_BUTTONS: readonly string[] = []
  /** If this list contains "cart", the cart's button is hidden. Other names have no effect. */
  HIDE_SIDE_BUTTONS: readonly string[] = []
  SHOW_SIDE_BUTTONS = true
  /** On a site that we host, these buttons lead to a page of the site. On other sites they open a panel. */
  SUPPORTED_REDIRECT_BUTTONS: readonly string[] = Object.keys(PAGE_PATHS_BY_PANEL).map(
    name => `${name}Button`,
  )

  /** Starts the site's trackers. Merchants' code can call `provider.analytics.initAnalytics()`, too. */
  readonly analytics = {
    initAnalytics: () => {
      try {
        this.startTrackers()
      } catch (reason) {
        // The page's own Google tag may fail, or the site's content policy may block the trackers.
        errorLog('The trackers of this page cannot be started:', reason)
      }
    },
  }

  constructor({ config, widgetName }: { config: DeployerConfig; widgetName: string }) {
    this.origConfig = config
    if (!config.webId && config.web_id) config.webId = config.web_id
    this.widgetName = widgetName
    this.google_group = `${widgetName}Analytics`
  }

  /**
   * Created when it is first used, because it loads the scripts of analytics services. Some pages never start
   * the trackers, and don't need these scripts.
   */
  get analyticsManager() {
    return AnalyticsManager.getInstance()
  }

  /** Returns the ids of the site's Google trackers, if it has any. */
  shouldUseGoogleAnalytics() {
    return this.config.analytics?.google_tracker_ids
  }

  /** Returns the ids of the site's Facebook pixels, if it has any. */
  shouldUseFacebookAnalytics() {
    return this.config.analytics?.facebook_pixel_ids
  }

  /** Starts the site's trackers, which then receive what the page's widgets report. */
  private startTrackers() {
    collectAnalytics()
    const address = getCurrentURL()
    // The first three custom dimensions of Google Analytics.
    const dimensions = [
      this.config.merchantId,
      getQueryStringParam('utm_medium', address),
      getQueryStringParam('utm_source', address),
    ]
    dimensions.forEach((data, index) => {
      if (data) this.analyticsManager.setDimension({ dimension: index + 1, data })
    })
    this.analyticsManager.addGoogleTrackers(asList(this.shouldUseGoogleAnalytics()))
    const ids = asList(this.shouldUseFacebookAnalytics())
    if (ids.length) widgetAnalytics.initFacebook({ ids: [...ids] })
  }

  /** For merchants' code: reports an event to the analytics services. */
  dispatchAction(action: AnalyticsAction) {
    reportToAnalyticsServices(action)
  }

  /** Reports an event, with the time since our script has started. */
  trackEvent(name: string, origin?: string) {
    const category = `app://${this.google_group}.${origin || 'invalidId'}`
    widgetAnalytics.trackEvent(category, name, `${getTimePassed()} Ms`)
  }

  /** Asks whether the backend's cookies work in the shopper's browser. */
  cookieCheck() {
    return hasCookies()
  }

  getApiHost() {
    return call('SDK_getApiHost')
  }

  /** Sends the page's configuration to our own usage statistics. */
  internalAnalyticsInit(config: DeployerConfig | ProviderConfig) {
    const { origin, pathname, href } = location
    stats.sendEvent('storefront', 'loaded_config', {
      location: { origin, pathname, href },
      config: configForStatistics(config),
    })
  }

  /**
   * Loads the configuration into `config`, and reports that to analytics. Rejects if the backend has none for
   * the page's web id: then the page has no shop.
   */
  async getConfig(): Promise<ProviderConfig> {
    const { origConfig, widgetName } = this
    const { webId, merchantId } = origConfig
    const reported = { url: document.URL, config: configForStatistics(origConfig) }
    if (!webId) {
      this.trackEvent(`${widgetName}_OldConfig`, merchantId)
      stats.sendEvent(widgetName, 'old_config', reported)
      this.internalAnalyticsInit(origConfig)
      return this.makeConfig(origConfig)
    }
    stats.sendEvent(widgetName, 'webId', reported)
    this.trackEvent(`${widgetName}webId_Request`, webId)
    let site = await fetchWebConfig(webId)
    if (!site) {
      // Tries once more: a phone's connection may have dropped this answer, without which there is no shop.
      await delay(RETRY_DELAY_MS)
      site = await fetchWebConfig(webId)
    }
    this.config = configFromBackend(site, origConfig)
    this.trackEvent(`${widgetName}webId_Response`, webId)
    this.internalAnalyticsInit(this.config)
    return this.config
  }

  /** Sets `config` for a page that uses no configuration from the backend, but has all settings itself. */
  makeConfig(page: DeployerConfig): ProviderConfig {
    this.config = configFromPage(page, this.createConfigButtons(page.sideMenu?.buttons))
    return this.config
  }

  /**
   * Creates the list of side buttons for a page that uses no configuration from the backend. Each button shows,
   * unless the page has set it to `false`.
   */
  createConfigButtons(pageButtons: Record<string, boolean> = {}): SideButton[] {
    return this.DEFAULT_SIDE_BUTTONS.map(name => ({ name, show: pageButtons[name] ?? true }))
  }

  camelCaseToDash(text: string) {
    return toKebabCase(text)
  }

  /** The buttons for this page's side menu, sorted as in the site's configuration. */
  getSideMenuButtons(): SideButton[] {
    const { currentMerchant, sideMenu } = this.config
    const onlyButtons = this.LIMIT_SIDE_BUTTONS
    const isShown = ({ name, show }: SideButton) => {
      if (onlyButtons.length) return onlyButtons.includes(name)
      return Boolean(show && (name !== 'wineClub' || currentMerchant?.wine_club?.enabled))
    }
    return (sideMenu?.buttons ?? [])
      .map(button => ({ ...button, show: isShown(button) }))
      .filter(({ name, show }) => show || (name === 'cart' && !onlyButtons.length))
      .map((button, position) => ({ ...button, position }))
  }

  /** Adds the buttons to the page's side menu. Several parts of the shop on one page share this menu. */
  deployMenu() {
    if (!this.SHOW_SIDE_BUTTONS) return
    const menu = ensureMenu(this.widgetName)
    for (const button of this.getSideMenuButtons())
      if (hasPanelOrPage(button.name, this.SUPPORTED_REDIRECT_BUTTONS))
        this.deployButton(menu, button)
  }

  /** Places a button in the menu. If the page has this button already, it stays where it is. */
  deployButton(menu: Element, button: SideButton) {
    if (button.name !== 'cart') placeButton(menu, button, this.SUPPORTED_REDIRECT_BUTTONS)
    else placeCartButton(menu, Boolean(button.show) && !this.HIDE_SIDE_BUTTONS.includes('cart'))
  }
}
