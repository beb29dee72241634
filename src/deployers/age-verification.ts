import { pellmoraWidget } from '../bridge/pellmora-widget'
import { stats } from '../bridge/usage-stats'
import { AgeVerificationWidget } from '../widgets/age-verification-widget'
import { type MerchantCallback, runMerchantCallback } from './base/merchant-callback'
import { PageDeployer } from './base/page-deployer'
import type { DeployerConfig } from './site/provider-config'
import { AgeVerificationProvider } from './site/providers'

declare module '../bridge/pellmora-widget' {
  interface SdkGlobal {
    ageVerificationWidget?: AgeVerificationWidget
  }
}

/** Places the age check on a merchant's page, with the question from the site's configuration. */
export class AgeVerification extends PageDeployer {
  protected override readonly startsSiteTrackers = false

  constructor(
    readonly element: string | Element,
    config: DeployerConfig,
    public onLegalAge?: MerchantCallback,
  ) {
    super(new AgeVerificationProvider(config))
  }

  /** This page's name for analytics: the site's address. */
  getOrigin() {
    return origin
  }

  /**
   * Asks visitors for their age even if the site's configuration has the age check switched off, because
   * merchants' code has asked for it on this page.
   */
  _deploy() {
    this.setUpPage('AgeVerification')
    const { webId, ageVerification } = this.config
    const { header, description, redirect_link: underAgeUrl } = ageVerification ?? {}
    pellmoraWidget.ageVerificationWidget = new AgeVerificationWidget(
      this.element,
      {
        webId,
        header,
        description,
        underAgeUrl,
        onLegalAge: () => void runMerchantCallback(this.onLegalAge, undefined),
      },
      () => {
        this.trackReady('ageverification', 'AgeVerification Ready')
        stats.trackLoadEvent('AgeVerificationWidget')
      },
    )
  }
}
