import type { InitializationParams } from '../../bridge/initialization-params'
import { register } from '../../bridge/remote-function'
import type { AddressRecord } from '../../client/records/address'
import type { MerchantRecord } from '../../client/records/merchant'
import type { ProductRecord } from '../../client/records/product'
import '../../tools/late-scripts'
import { importWithRetry } from '../import-with-retry'
import { chosenStoreId, rememberStore } from '../store-picker/chosen-store'
import { ElementWidget, listenToElement } from './element-widget'

/** A size that the page sells, whichever store has it. */
export interface OfferedOption {
  option_id?: string
  query?: readonly object[]
  [field: string]: unknown
}

export interface ProductOffersParams extends InitializationParams {
  merchantIds?: readonly string[]
  productId?: string
  productOptions?: readonly OfferedOption[]
  /** One that stands in the page already, and is told there what it shows. */
  existing_element?: HTMLElement
}

/** The shopper wants something of another store than her cart is for, and has agreed to empty that. */
export interface CartSwitch {
  oldMerchant?: MerchantRecord
  merchant: MerchantRecord
  product: ProductRecord
  quantity?: number
}

export interface PickedAddress {
  /** On one line. */
  address: string
  addressObj: AddressRecord | null
}

interface MerchantChange {
  oldMerchant?: MerchantRecord
  merchant: MerchantRecord
  currentOption?: OfferedOption
  previousOption?: OfferedOption
}

/** A product as the stores of a site offer it, in the page itself. */
export class ProductOffersInlineWidget extends ElementWidget<'ProductOffers'> {
  override readonly customElement: HTMLElement
  readonly merchantIds?: readonly string[]
  readonly productId?: string
  readonly productOptions?: readonly OfferedOption[]
  currentMerchantId = chosenStoreId() ?? ''
  currentMerchant?: MerchantRecord
  oldMerchant?: MerchantRecord
  currentOption: OfferedOption = {}
  previousOption: OfferedOption = {}
  product?: ProductRecord
  /** The question whether the cart may change its store. */
  errorModal?: HTMLElement
  /** The store whose bottles are in the cart. */
  cartStoreId?: string
  switchCart?: (change: CartSwitch) => void
  private addressChanged?: (picked: PickedAddress) => void

  constructor(element: string | Element, params: ProductOffersParams = {}, onReady?: () => void) {
    super('ProductOffers', element, params, onReady)
    this.answerElements()
    this.merchantIds = params.merchantIds
    this.productId = params.productId
    this.productOptions = params.productOptions
    this.customElement = params.existing_element ?? this.offer()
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

  /** What the page does then is up to it. */
  onSwitchCart(callback: (change: CartSwitch) => void) {
    this.switchCart = callback
  }

  onAddressChanged(callback: (picked: PickedAddress) => void) {
    this.addressChanged = callback
  }

  setMerchant(merchant: MerchantRecord) {
    this.currentMerchant = merchant
    Object.assign(this.customElement, { merchant })
  }

  /** Shows the size again that was chosen before. */
  revert() {
    Object.assign(this.customElement, { option: this.previousOption })
  }

  private offer() {
    const { merchantIds, productId, productOptions, currentMerchantId } = this
    const inputs = { merchantIds, productId, productOptions, currentMerchantId }
    const offers = this.place('product-offers-wrapper', inputs)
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
