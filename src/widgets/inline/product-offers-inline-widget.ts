import type { InitializationParams } from '../../bridge/initialization-params'
import { register } from '../../bridge/remote-function'
import type { AddressRecord } from '../../client/records/address'
import type { MerchantRecord } from '../../client/records/merchant'
import type { ProductRecord } from '../../client/records/product'
import '../../tools/late-scripts'
import { importWithRetry } from '../import-with-retry'
import { chosenStoreId, rememberStore } from '../store-picker/chosen-store'
import { CustomElementWidget, listenToElement } from './custom-element-widget'

/** A size of the bottle, for example. Each store that has this size can offer it. */
export interface OfferedOption {
  option_id?: string
  /** How different stores describe the same size. A store has the size if one description fits. */
  query?: readonly object[]
  [field: string]: unknown
}

export interface ProductOffersParams extends InitializationParams {
  merchantIds?: readonly string[]
  productId?: string
  productOptions?: readonly OfferedOption[]
  /** The element that shows the offers, if the merchant's page has already created it. */
  existing_element?: HTMLElement
}

/** The shopper wants a product from another store than the cart's, and has agreed to empty the cart. */
export interface CartReplacement {
  /** The store that the shopper had selected before `merchant`. */
  oldMerchant?: MerchantRecord
  merchant: MerchantRecord
  product: ProductRecord
  quantity?: number
}

export interface PickedAddress {
  /** The shopper's whole address on one line. */
  address: string
  addressObj: AddressRecord | null
}

interface MerchantChange {
  oldMerchant?: MerchantRecord
  merchant: MerchantRecord
  currentOption?: OfferedOption
  previousOption?: OfferedOption
}

/** Offers one product of a site's stores, as a part of the merchant's page. */
export class ProductOffersInlineWidget extends CustomElementWidget<'ProductOffers'> {
  override readonly customElement: HTMLElement
  readonly merchantIds?: readonly string[]
  readonly productId?: string
  readonly productOptions?: readonly OfferedOption[]
  currentMerchantId = chosenStoreId() ?? ''
  currentMerchant?: MerchantRecord
  /** The store that the shopper had selected before `currentMerchant`. */
  oldMerchant?: MerchantRecord
  currentOption: OfferedOption = {}
  /** The option that the shopper had selected before `currentOption`. */
  previousOption: OfferedOption = {}
  product?: ProductRecord
  /** The open dialog that asks whether to empty the cart for another store. It isn't about an error. */
  errorModal?: HTMLElement
  /** The store whose products are in the cart. */
  cartStoreId?: string
  switchCartCallback?: (change: CartReplacement) => void
  private addressChanged?: (picked: PickedAddress) => void

  constructor(element: string | Element, params: ProductOffersParams = {}, onReady?: () => void) {
    super('ProductOffers', element, params, onReady)
    this.handleElementActions()
    this.merchantIds = params.merchantIds
    this.productId = params.productId
    this.productOptions = params.productOptions
    this.customElement = params.existing_element ?? this.addOffersElement()
    register('Cart_addToCart_Error', async refusal => {
      if (refusal.errorType !== 'MultipleMerchantsError') return
      const { askToSwitchStore } = await importWithRetry(
        () => import('./ask-to-switch-store'),
        () => this.element,
      )
      askToSwitchStore(this, refusal)
    })
    register('Cart_cartContentChanged', async ({ products, merchant_id }) => {
      this.cartStoreId = products?.length ? merchant_id : undefined
      if (this.cartStoreId) rememberStore(this.cartStoreId)
    })
  }

  /** Sets the callback that empties the cart, and then adds a product of another store. */
  onSwitchCart(callback: (change: CartReplacement) => void) {
    this.switchCartCallback = callback
  }

  onAddressChanged(callback: (picked: PickedAddress) => void) {
    this.addressChanged = callback
  }

  setMerchant(merchant: MerchantRecord) {
    this.currentMerchant = merchant
    Object.assign(this.customElement, { merchant })
  }

  /** Selects the previous option again. */
  revert() {
    Object.assign(this.customElement, { option: this.previousOption })
  }

  /** Adds the element with the offers, and remembers what the shopper chooses in it. */
  private addOffersElement() {
    const { merchantIds, productId, productOptions, currentMerchantId } = this
    const inputs = { merchantIds, productId, productOptions, currentMerchantId }
    const offers = this.addElement('product-offers-wrapper', inputs)
    listenToElement<MerchantChange>(offers, 'merchantChanged', change => {
      this.oldMerchant = change.oldMerchant
      this.currentMerchantId = change.merchant.id
      this.currentOption = change.currentOption ?? {}
      this.previousOption = change.previousOption ?? {}
      this.setMerchant(change.merchant)
    })
    listenToElement<{ product: ProductRecord }>(offers, 'productChanged', ({ product }) => {
      this.product = product
    })
    listenToElement<PickedAddress>(offers, 'addressChanged', picked =>
      this.addressChanged?.(picked),
    )
    return offers
  }
}
