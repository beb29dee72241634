import { analytics } from '../bridge/analytics/analytics-facade'
import type { ColorSchemeMap } from '../bridge/colors/color-scheme-sheet'
import { errorLog } from '../bridge/page/log'
import { getTimePassed } from '../bridge/page/time-passed'
import { pellmoraWidget } from '../bridge/pellmora-widget'
import { stats } from '../bridge/usage-stats'
import { AgeVerificationWidget } from '../widgets/age-verification-widget'
import { BaseWidget } from '../widgets/base-widget'
import { type Hook, runHook } from './hooks'
import type { DeployerConfig, ProviderConfig } from './provider-config'
import { AgeVerificationProvider } from './providers'
import type { WebProvider } from './web-provider'

declare module '../bridge/pellmora-widget' {
  interface PellmoraWidget {
    ageVerificationWidget?: AgeVerificationWidget
  }
}

/** Asks visitors' age in the words of the site. */
export class AgeVerification {
  readonly document = document
  readonly provider: WebProvider
  config: ProviderConfig = {}
  merchantId?: string
  private deployed?: Promise<void>

  constructor(
    readonly element: string | Element,
    config: DeployerConfig,
    public onLegalAge?: Hook,
  ) {
    this.provider = new AgeVerificationProvider(config)
    this.merchantId = config.merchantId
  }

  /** Asks once. After a configuration that could not be had it may be tried again. */
  deploy() {
    this.deployed ??= this.start()
  }

  private async start() {
    try {
      this.config = await this.provider.getConfig()
    } catch (reason) {
      this.deployed = undefined
      return errorLog('Nobody is asked for an age:', reason)
    }
    const { merchantId, colorScheme } = this.config
    this.merchantId = merchantId
    if (colorScheme) this.setColorScheme(colorScheme)
    analytics.trackView('AgeVerification', location.pathname, location.hostname)
    this._deploy()
  }

  /** Whoever deploys a gate wants one, whatever the site's configuration has enabled. */
  _deploy() {
    const { webId, ageVerification = {} } = this.config
    const { header, description, redirect_link: underAgeUrl } = ageVerification
    pellmoraWidget.ageVerificationWidget = new AgeVerificationWidget(
      this.element,
      {
        webId,
        header,
        description,
        underAgeUrl,
        onLegalAge: () => void runHook(this.onLegalAge, undefined),
      },
      () => {
        const took = getTimePassed()
        analytics.trackEvent(origin, 'AgeVerification Ready', `${took} Ms`)
        analytics.trackTiming('ageverification', took, origin)
        stats.trackLoadEvent('AgeVerificationWidget')
      },
    )
  }

  setColorScheme(colors: ColorSchemeMap) {
    BaseWidget.setColorScheme(colors)
  }
}
