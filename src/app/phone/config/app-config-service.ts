import { color_scheme } from '../../../bridge/colors/color-scheme'
import { addScript } from '../../../bridge/page/document-head'
import {
  getQueryStringParam,
  getSearchParams,
  setSearchParams,
} from '../../../bridge/page/page-address'
import { dataOrThrow } from '../../../client/data-or-throw'
import { orvix } from '../../../client/orvix'
import type { AppConfigRecord, AppMerchantConfig } from '../../../client/records/app-config'
import { asList } from '../../../tools/as-list'
import { decodePercentEscapes } from '../../../tools/decode-percent-escapes'
import { hasKnownOrigin } from '../../../tools/has-known-origin'
import { isBlank } from '../../../tools/is-blank'
import { lazyService } from '../../../tools/lazy-service'
import { hasNativeShell } from '../../../tools/native-shell'
import { settings } from '../../../tools/settings'
import { offlineService } from '../device/offline-service'
import { type AppConfig, defaultConfig } from './app-config'
import { configFrom } from './config-from'
import { saveColors } from './last-colors'

/** The app's settings: the defaults of its build, and those that the backend sends at the app's start. */
export class AppConfigService {
  private readonly config = defaultConfig()
  /** The colours and the sign-up message for stores that have none of their own. */
  private sharedSettings: Pick<AppConfigRecord, 'colors' | 'signup_message'> = {}
  /** Whether the URL has an app's id. In a browser, such a URL can show any merchant's app. */
  private studioMode = false

  constructor() {
    this.getUrlConfig()
  }

  /** Loads the app's settings from the backend. If they don't load, a message covers the app. */
  async initConfig(): Promise<void> {
    const record = await this.getGlobalConfig()
    if (!record || isBlank(record)) return offlineService().systemIsDown()
    this.sharedSettings = record
    Object.assign(this.config, configFrom(record))
    this.showColors(record.colors)
    loadExtraScripts(record.external_scripts)
    if (this.studioMode) this.fixStoreLogo()
  }

  getParam<Name extends keyof AppConfig>(name: Name): AppConfig[Name] {
    return this.config[name]
  }

  setParam<Name extends keyof AppConfig>(name: Name, value: AppConfig[Name]) {
    this.config[name] = value
  }

  /** Returns all settings. */
  appInformation(): Readonly<AppConfig> {
    return this.config
  }

  /** Whether the app shows a feature, like "search" or "chat". Only the setting `false` hides a feature. */
  getConfigParam(name: string): boolean {
    const flag = this.config.behaviorConfig[name]
    return typeof flag === 'boolean' ? flag : true
  }

  /** Returns the fields that are in each usage report (ping) to the backend. */
  pingInformation() {
    const { storeType, merchantName, bundleId, appVersion, appId } = this.config
    return {
      store_type: storeType,
      merchant_name: merchantName,
      bundle_id: bundleId,
      app_version: appVersion,
      app_id: appId,
    }
  }

  /** Returns the ids of the merchant's own analytics accounts. */
  getAnalytics() {
    const { facebookPixelIds = [], googleTrackerIds = [] } = this.config
    return { facebookPixelIds, googleTrackerIds }
  }

  /** Applies the settings of a store. Returns undefined if the app doesn't have this store. */
  switchMerchant(storeId: string): AppMerchantConfig | undefined {
    const store = this.config.appConfigRaw.filter(({ merchant }) => merchant.id === storeId).at(-1)
    if (!store) {
      console.error("Can't load merchant config!")
      return undefined
    }
    const { sharedSettings } = this
    Object.assign(this.config, {
      storeId,
      appId: store.ping_stat_id,
      signupMessage: store.signup_message || sharedSettings.signup_message,
    })
    this.showColors({ ...sharedSettings.colors, ...store.colors })
    return store
  }

  private showColors(colors?: object) {
    color_scheme.resetColorScheme()
    color_scheme.updateFromConfig(colors)
    saveColors(this.config.bundleId)
  }

  /** Reads from the browser's URL which app to show, and changes the settings to that app. */
  private getUrlConfig() {
    if (hasNativeShell()) return
    moveAppParamsToQuery()
    const params = getSearchParams()
    const bundleId = params.get('app-id')
    if (!bundleId) return
    this.studioMode = true
    this.config.bundleId = bundleId
    this.config.merchantName = params.get('app-name') || this.config.merchantName
  }

  private async getGlobalConfig(): Promise<AppConfigRecord | undefined> {
    try {
      return await dataOrThrow(
        orvix().appConfig.getData(this.config.bundleId),
        ({ description }) => description,
      )
    } catch (failure) {
      console.error("Can't load global config data", failure)
      return undefined
    }
  }

  /** Replaces this build's logo by the logo of the app that the URL names. */
  private fixStoreLogo() {
    const { logo_path } = this.config.assets
    this.config.useMerchantLogo = Boolean(logo_path)
    if (logo_path) this.config.merchantLogo = logo_path
  }
}

/**
 * Moves the app's id and name from the URL's hash to its query: "#/?app-id=newport" becomes
 * "?app-id=newport". In the hash, the first screen's address would overwrite them.
 */
function moveAppParamsToQuery() {
  if (!getQueryStringParam('app-id')) return
  const params = getSearchParams()
  for (const key of ['app-id', 'app-name']) {
    params.delete(key)
    const value = getQueryStringParam(key)
    if (value) params.set(key, decodePercentEscapes(value))
  }
  setSearchParams(params.toString(), history.state, { hash: location.hash, replaces: true })
}

export const appConfig = lazyService(() => new AppConfigService())

/** Runs only scripts from known hosts, because the backend's settings can name any URL. */
function loadExtraScripts(addresses?: readonly string[]) {
  for (const address of asList(addresses))
    if (hasKnownOrigin(settings.scriptHosts, address)) addScript(address)
}
