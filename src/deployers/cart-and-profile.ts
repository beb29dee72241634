import { stats } from '../bridge/usage-stats'
import type { MerchantRecord } from '../client/records/merchant'
import {
  chosenStoreId,
  forgetRemovedStore,
  rememberStoreOnCartChange,
} from '../widgets/store-picker/chosen-store'
import { PageDeployer } from './base/page-deployer'
import { addPanelSlots } from './panels/slots'
import { reportMissing } from './site/page-advice'
import type { DeployerConfig } from './site/provider-config'
import { CartAndProfileProvider } from './site/providers'

/** Places only the cart and the account, on pages that show the store's products in their own way. */
export class CartAndProfile extends PageDeployer {
  /** The site's first store. */
  mainMerchant?: MerchantRecord

  constructor(config: DeployerConfig) {
    super(new CartAndProfileProvider(config))
    this.sendPageName()
  }

  /** This page's name for the backend and analytics. Pages that place `ProductOffers` send the same name. */
  getOrigin() {
    return `app://productOffers.${this.config.webId ?? ''}`
  }

  getCartStoreId() {
    return chosenStoreId() ?? this.getMerchantId()
  }

  protected override async loadConfig() {
    await super.loadConfig()
    await forgetRemovedStore(this.siteStoreIds)
  }

  /** Called by `deploy` when the site's configuration has loaded. */
  _deploy() {
    this.mainMerchant = this.config.merchantConfigs?.[0]?.merchant
    if (reportMissing('CartAndProfile', { webId: this.mainMerchant })) return
    this.setUpPage('CartAndProfile', 'store_front')
    addPanelSlots('pellmora-store-front-containers', ['cart', 'customerProfile'])
    this._deployMenu()
    rememberStoreOnCartChange()
    this.placeCartAndAccount()
    this.trackReady('CartAndProfile')
    stats.trackLoadEvent('CartAndProfileWidget')
  }
}
