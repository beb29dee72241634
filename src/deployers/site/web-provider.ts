import type { AnalyticsAction } from '../../bridge/analytics/analytics-action'
import { AnalyticsManager } from '../../bridge/analytics/analytics-manager'
import { becomeAnalyticsOwner, runAnalyticsAction } from '../../bridge/analytics/analytics-owner'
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
import { SITE_PAGES } from '../links/site-page'
import {
  configForStatistics,
  configOfPage,
  configOfSite,
  type DeployerConfig,
  type ProviderConfig,
  type SideButton,
} from './provider-config'
import { ensureMenu, hasTarget, placeButton, placeCartButton } from './side-menu'

/** When the site's configuration is asked for again, in ms. */
const SECOND_TRY = 2000

/**
 * What every deployer begins with: the configuration of its page, the page's trackers, and the menu
 * of buttons at its side.
 */
export class WebProvider {
  /** As the merchant's page gave it. */
  readonly origConfig: DeployerConfig
  /** Empty until `getConfig` has answered. */
  config: ProviderConfig = {}
  readonly widgetName: string
  readonly google_group: string

  /** The buttons of a page without a web id. */
  DEFAULT_SIDE_BUTTONS: readonly string[] = []
  /** Where there are any, these show whatever the site says, and no others do. */
  LIMIT_SIDE_BUTTONS: readonly string[] = []
  HIDE_SIDE_BUTTONS: readonly string[] = []
  SHOW_SIDE_BUTTONS = true
  /** On sites that we host these lead to a page of the site. */
  SUPPORTED_REDIRECT_BUTTONS: readonly string[] = Object.keys(SITE_PAGES).map(
    name => `${name}Button`,
  )

  readonly analytics = {
    initAnalytics: () => {
      try {
        this.startTrackers()
      } catch (reason) {
        // A page may have a tag of its own that fails, or a policy that keeps others' scripts away.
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

  /** Made on first use: with it come the scripts of services that an age check has no need of. */
  get analyticsManager() {
    return AnalyticsManager.getInstance()
  }

  shouldUseGoogleAnalytics() {
    return this.config.analytics?.google_tracker_ids
  }

  shouldUseFacebookAnalytics() {
    return this.config.analytics?.facebook_pixel_ids
  }

  /** Has the page's trackers hear what its widgets tell. */
  private startTrackers() {
    becomeAnalyticsOwner()
    const address = getCurrentURL()
    const dimensions = [
      this.config.merchantId,
      getQueryStringParam('utm_medium', address),
      getQueryStringParam('utm_source', address),
    ]
    dimensions.forEach((data, place) => {
      if (data) this.analyticsManager.setDimension({ dimension: place + 1, data })
    })
    this.analyticsManager.addGoogleTrackers(asList(this.shouldUseGoogleAnalytics()))
    const ids = asList(this.shouldUseFacebookAnalytics())
    if (ids.length) widgetAnalytics.initFacebook({ ids: [...ids] })
  }

  dispatchAction(action: AnalyticsAction) {
    runAnalyticsAction(action)
  }

  /** Tells how long after the page's start something happened. */
  trackEvent(name: string, origin?: string) {
    const category = `app://${this.google_group}.${origin || 'invalidId'}`
    widgetAnalytics.trackEvent(category, name, `${getTimePassed()} Ms`)
  }

  cookieCheck() {
    return hasCookies()
  }

  getApiHost() {
    return call('SDK_getApiHost')
  }

  internalAnalyticsInit(config: DeployerConfig | ProviderConfig) {
    const { origin, pathname, href } = location
    stats.sendEvent('storefront', 'loaded_config', {
      location: { origin, pathname, href },
      config: configForStatistics(config),
    })
  }

  /** Fails where the backend has no configuration for the page's web id: then there is no shop. */
  async getConfig(): Promise<ProviderConfig> {
    const { origConfig, widgetName } = this
    const { webId, merchantId } = origConfig
    const counted = { url: document.URL, config: configForStatistics(origConfig) }
    if (!webId) {
      this.trackEvent(`${widgetName}_OldConfig`, merchantId)
      stats.sendEvent(widgetName, 'old_config', counted)
      this.internalAnalyticsInit(origConfig)
      return this.makeConfig(origConfig)
    }
    stats.sendEvent(widgetName, 'webId', counted)
    this.trackEvent(`${widgetName}webId_Request`, webId)
    let site = await fetchWebConfig(webId)
    if (!site) {
      // A phone's connection may have dropped just this one answer, and the whole shop with it.
      await delay(SECOND_TRY)
      site = await fetchWebConfig(webId)
    }
    this.config = configOfSite(site, origConfig)
    this.trackEvent(`${widgetName}webId_Response`, webId)
    this.internalAnalyticsInit(this.config)
    return this.config
  }

  makeConfig(page: DeployerConfig): ProviderConfig {
    this.config = configOfPage(page, this.createConfigButtons(page.sideMenu?.buttons))
    return this.config
  }

  createConfigButtons(shown: Record<string, boolean> = {}): SideButton[] {
    return this.DEFAULT_SIDE_BUTTONS.map(name => ({ name, show: shown[name] ?? true }))
  }

  camelCaseToDash(text: string) {
    return toKebabCase(text)
  }

  /** Those that the page has, in the site's order. */
  getSideMenuButtons(): SideButton[] {
    const { currentMerchant, sideMenu } = this.config
    const limit = this.LIMIT_SIDE_BUTTONS
    const isShown = ({ name, show }: SideButton) => {
      if (limit.length) return limit.includes(name)
      return Boolean(show && (name !== 'wineClub' || currentMerchant?.wine_club?.enabled))
    }
    return (sideMenu?.buttons ?? [])
      .map(button => ({ ...button, show: isShown(button) }))
      .filter(({ name, show }) => show || (name === 'cart' && !limit.length))
      .map((button, position) => ({ ...button, position }))
  }

  /** All buttons of a page stand in one menu, also those of several deployers. */
  deployMenu() {
    if (!this.SHOW_SIDE_BUTTONS) return
    const menu = ensureMenu(this.widgetName)
    for (const button of this.getSideMenuButtons())
      if (hasTarget(button.name, this.SUPPORTED_REDIRECT_BUTTONS)) this.deployButton(menu, button)
  }

  /** A button that the page has already stays where it is. */
  deployButton(menu: Element, button: SideButton) {
    if (button.name !== 'cart') placeButton(menu, button, this.SUPPORTED_REDIRECT_BUTTONS)
    else placeCartButton(menu, Boolean(button.show) && !this.HIDE_SIDE_BUTTONS.includes('cart'))
  }
}
