import { pellmoraWidget } from '../bridge/pellmora-widget'
import { stats } from '../bridge/usage-stats'
import '../tools/late-scripts'
import { inBackground } from '../tools/in-background'
import { importWithRetry } from '../widgets/import-with-retry'
import type {
  CartReplacement,
  OfferedOption,
  ProductOffersParams,
} from '../widgets/inline/product-offers-inline-widget'
import { ProductOffersInlineWidget } from '../widgets/inline/product-offers-inline-widget'
import { chosenStoreId, rememberStore } from '../widgets/store-picker/chosen-store'
import { PageDeployer } from './base/page-deployer'
import { sidePanels } from './panels/side-panels'
import { addPanelSlots } from './panels/slots'
import { reportMissing } from './site/page-advice'
import type { DeployerConfig } from './site/provider-config'
import { ProductOffersProvider } from './site/providers'

declare module '../bridge/pellmora-widget' {
  interface SdkGlobal {
    productOffersWidget?: ProductOffersInlineWidget
  }
}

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

  /** Called by `deploy` when the site's configuration has loaded. */
  _deploy() {
    const { element, config, initConfig, params, lastUsedMerchant } = this
    if (!lastUsedMerchant) return void reportMissing('ProductOffers', { webId: undefined })
    this.setUpPage('ProductOffers', 'product_offers')
    // The class "pellmora-reset-all" removes the site's styles. This element doesn't get the class, so that
    // the offers have the site's fonts.
    const widgetElement = document.createElement('div')
    widgetElement.id = 'pellmora-product-offers-container'
    element.replaceChildren(widgetElement)
    addPanelSlots('pellmora-product-offers-containers', ['cart', 'customerProfile'])
    this._deployMenu()
    for (const option of params.productOptions ?? [])
      option.option_id ??= Math.random().toString(36).slice(2, 11)
    const settings: ProductOffersParams = {
      ...params,
      merchantIds: config.merchantIds,
      existing_element: initConfig.existingElement,
      disable_location_hash_sync: true,
    }
    const offers = new ProductOffersInlineWidget(widgetElement, settings, () => {
      this.trackReady('ProductOffers')
      stats.trackLoadEvent('ProductOffersWidget')
      this.placeCartAndAccount()
    })
    pellmoraWidget.productOffersWidget = offers
    offers.setMerchant(lastUsedMerchant)
    offers.onSwitchCart(change => void this.switchCart(change))
    offers.onAddressChanged(async picked => {
      const { saveAsDefaultAddress } = await importWithRetry(
        () => import('./save-as-default-address'),
        () => widgetElement,
      )
      await saveAsDefaultAddress(picked)
    })
  }

  /** Empties the cart, loads the shopper's stored cart at the new store, and adds the product to it. */
  private async switchCart({ merchant, product, quantity }: CartReplacement) {
    rememberStore(merchant.id)
    pellmoraWidget.productOffersWidget?.setMerchant(merchant)
    const cart = await sidePanels().ensureWidget('cart')
    inBackground(cart.clearCart())
    inBackground(cart.loadFromRemote(merchant.id))
    inBackground(cart.addToCart(product, quantity))
  }
}
