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
import { decodeEscapes } from '../../../tools/decode-escapes'
import { hasKnownOrigin } from '../../../tools/has-known-origin'
import { isBlank } from '../../../tools/is-blank'
import { hasNativeShell } from '../../../tools/native-shell'
import { service } from '../../../tools/service'
import { settings } from '../../../tools/settings'
import { offline } from '../device/offline-service'
import { type AppConfig, defaultConfig } from './app-config'
import { configFrom } from './config-from'
import { keepColors } from './last-colors'

/** What the app is and does, asked for once, when it starts. */
export class AppConfigService {
  private readonly config = defaultConfig()
  /** What holds in every store of the app that says nothing else. */
  private everywhere: Pick<AppConfigRecord, 'colors' | 'signup_message'> = {}
  private studioMode = false

  constructor() {
    this.getUrlConfig()
  }

  /** Answers when the configuration holds, or the app has said that there is none. */
  async initConfig(): Promise<void> {
    const record = await this.getGlobalConfig()
    if (!record || isBlank(record)) return offline().systemIsDown()
    this.everywhere = record
    Object.assign(this.config, configFrom(record))
    this.showColors(record.colors)
    loadExtraScripts(record.external_scripts)
    if (this.studioMode) this.fixMerchantLogo()
  }

  getParam<Name extends keyof AppConfig>(name: Name): AppConfig[Name] {
    return this.config[name]
  }

  setParam<Name extends keyof AppConfig>(name: Name, value: AppConfig[Name]) {
    this.config[name] = value
  }

  appInformation(): Readonly<AppConfig> {
    return this.config
  }

  /** Whether the app offers something. A flag that is missing or no flag hides nothing. */
  getConfigParam(name: string): boolean {
    const flag = this.config.behaviorConfig[name]
    return typeof flag === 'boolean' ? flag : true
  }

  /** How the app presents itself to those who count its visits. */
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

  getAnalytics() {
    const { facebookPixelIds = [], googleTrackerIds = [] } = this.config
    return { facebookPixelIds, googleTrackerIds }
  }

  /** Makes another of the app's stores the shopper's. Any other store changes nothing. */
  switchMerchant(storeId: string): AppMerchantConfig | undefined {
    const store = this.config.appConfigRaw.filter(({ merchant }) => merchant.id === storeId).at(-1)
    if (!store) {
      console.error("Can't load merchant config!")
      return undefined
    }
    const { everywhere } = this
    Object.assign(this.config, {
      storeId,
      appId: store.ping_stat_id,
      signupMessage: store.signup_message || everywhere.signup_message,
    })
    this.showColors({ ...everywhere.colors, ...store.colors })
    return store
  }

  private showColors(colors?: object) {
    color_scheme.resetColorScheme()
    color_scheme.updateFromConfig(colors)
    keepColors(this.config.bundleId)
  }

  /** A browser shows any app, for who looks at a new one. */
  private getUrlConfig() {
    if (hasNativeShell()) return
    keepAppInAddress()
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

  /** The build's logo is not the one of the app that is looked at. */
  private fixMerchantLogo() {
    const { logo_path } = this.config.assets
    this.config.useMerchantLogo = Boolean(logo_path)
    if (logo_path) this.config.merchantLogo = logo_path
  }
}

/**
 * The app stands in the address where the first screen writes its own route. So it moves to where a reload
 * still finds it.
 */
function keepAppInAddress() {
  if (!getQueryStringParam('app-id')) return
  const params = getSearchParams()
  for (const key of ['app-id', 'app-name']) {
    params.delete(key)
    const value = getQueryStringParam(key)
    if (value) params.set(key, decodeEscapes(value))
  }
  setSearchParams(params.toString(), history.state, { hash: location.hash, replaces: true })
}

export const appConfig = service(() => new AppConfigService())

/** A configuration may name any address: only what comes from hosts that we answer for is run. */
function loadExtraScripts(addresses?: readonly string[]) {
  for (const address of asList(addresses))
    if (hasKnownOrigin(settings.scriptHosts, address)) addScript(address)
}
