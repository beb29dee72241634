import '../tools/late-scripts'
import { inBackground } from '../tools/in-background'
import { importWithRetry } from '../widgets/import-with-retry'
import type { OfferedOption } from '../widgets/inline/product-offers-inline-widget'
import { chosenStoreId } from '../widgets/store-picker/chosen-store'
import { PageDeployer } from './base/page-deployer'
import { addPanelSlots } from './panels/slots'
import { reportMissing } from './site/page-advice'
import type { DeployerConfig } from './site/provider-config'
import { ProductOffersProvider } from './site/providers'

/** Few sites have a page for a single product, so the code that places it loads late. */
const loadOffersCode = () => import('./place-product-offers')

interface OfferedProduct {
  productId?: string
  productOptions?: OfferedOption[]
}

/**
 * Places a single product on a merchant's page, with the offers of the site's stores. The store that serves
 * the shopper's address sells the product.
 */
export class ProductOffers extends PageDeployer {
  constructor(
    readonly element: HTMLElement,
    /** Only the settings from the merchant's page. `config` has the complete settings of the site. */
    readonly initConfig: DeployerConfig & {
      /** An element with the offers, if merchants' code has already placed one. */
      existingElement?: HTMLElement
    },
    readonly params: OfferedProduct = {},
  ) {
    super(new ProductOffersProvider(initConfig))
    this.sendPageName()
    this.warnIfCookiesAreBlocked()
  }

  /** This page's name for the backend and analytics, and not a URL's origin. */
  getOrigin() {
    return `app://productOffers.${this.config.webId ?? ''}`
  }

  private get stores() {
    return this.config.merchantConfigs?.map(({ merchant }) => merchant) ?? []
  }

  /** The site's first store. */
  get mainMerchant() {
    return this.stores[0]
  }

  /** The store that the shopper has chosen last, or else the site's first store. */
  get lastUsedMerchant() {
    return this.stores.find(({ id }) => id === chosenStoreId()) ?? this.mainMerchant
  }

  getCartStoreId() {
    return this.lastUsedMerchant?.id ?? this.getMerchantId()
  }

  override deploy() {
    // Starts now, so that the code is here when the site's key and configuration are.
    inBackground(loadOffersCode())
    super.deploy()
  }

  /** Called by `deploy` when the site's configuration has loaded. */
  _deploy() {
    if (!this.lastUsedMerchant) return void reportMissing('ProductOffers', { webId: undefined })
    this.setUpPage('ProductOffers', 'product_offers')
    addPanelSlots('pellmora-product-offers-containers', ['cart', 'customerProfile'])
    this._deployMenu()
    void importWithRetry(loadOffersCode, () => this.element).then(({ placeProductOffers }) =>
      placeProductOffers(this, () => this.placeCartAndAccount()),
    )
  }
}
