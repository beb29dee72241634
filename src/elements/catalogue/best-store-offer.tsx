import { Component } from 'preact'
import type { MerchantOffer, MerchantRecord } from '../../client/records/merchant'
import type {
  ProductOptionRecord,
  ProductRecord,
  SizeAndVintage,
} from '../../client/records/product'
import { onPossibleSignOut } from '../../models/on-possible-sign-out'
import { ProductModel } from '../../models/product-model'
import type { GeocodedPlace } from '../../outside/maps/places'
import { NotLoaded } from '../../pieces/not-loaded'
import { SpinnerIcon } from '../../pieces/spinner'
import { logIfBug } from '../../tools/bugs'
import { LatestOnly } from '../../tools/latest-only'
import { copyFilledFields } from '../../tools/remove-nulls'
import { sameContent } from '../../tools/same-content'
import { sameId } from '../../tools/same-id'
import { addressManager, type ChosenAddress } from '../services/address-manager'
import { backendApi } from '../services/backend-api'
import { AddressQuestion } from './address-question'
import { AddressWithChangeButton } from './address-with-change-button'
import { BackInStockForm } from './back-in-stock-form'
import { ModalLocation } from './modal-location'
import { ProductOptionsContainer } from './product-options-container'
import { findSameOption, StoreOffer } from './store-offer'

/** An option of the product that the page sells, like the bottle with 750 ml. */
export interface ProductOfferOption {
  option_id: string
  option_params?: SizeAndVintage
  /**
   * Descriptions of the option's size, not a search text. Stores describe the same size differently, and the
   * backend looks for all of these descriptions.
   */
  query: readonly object[]
}

interface BestStoreOfferProps {
  merchantIds?: readonly string[]
  productId?: string
  productOptions?: readonly ProductOfferOption[]
  /** The id of the store that the shopper used last. The backend may still choose another store. */
  currentMerchantId?: string
  /** The store whose offer shows. The page sets it when `merchantChanged` is called. */
  merchant?: MerchantRecord
  /** The chosen option. Pages also set it to undo the shopper's choice. */
  option?: ProductOfferOption
  /** The stores that can deliver the product, with the best one first. Pages only read this list. */
  availableMerchants?: readonly MerchantOffer[]
  /** Called when another store's offer shows. */
  merchantChanged?(change: {
    oldMerchant?: MerchantRecord
    merchant: MerchantRecord
    currentOption?: ProductOfferOption
    previousOption: ProductOfferOption | Record<string, never>
  }): void
  /**
   * Called when the product has loaded. `product.option` is the chosen option at the store whose offer shows.
   */
  productChanged?(change: { product: ProductRecord }): void
  addressChanged?(change: ChosenAddress): void
}

/** Finds the store that can deliver a product to the shopper's address, and shows its offer. */
export class BestStoreOffer extends Component<BestStoreOfferProps> {
  private readonly latestRequest = new LatestOnly()
  private selectedOption?: ProductOfferOption
  private lastInputs: unknown[] = []
  /** The option chosen before `selectedOption`. Pages read its fields, so at first it is an empty object. */
  private oldOption: ProductOfferOption | Record<string, never> = {}
  private product?: ProductModel
  /** The shopper's address as text. Without an address, the view asks for it. */
  private address?: string
  /** The shopper's address as a record or a place of the maps service, for `BackInStockForm`. */
  private addressObj?: object | null
  private needsAddress = false
  /** Why no offer shows: no store has the product for this address, or the backend hasn't answered. */
  private failure?: 'unavailable' | 'noAnswer'
  private readonly listeners: (() => void)[] = []

  override componentWillMount() {
    this.applyNewInputs()
  }

  override async componentDidMount() {
    this.listeners.push(
      addressManager.onChange(known => this.props.addressChanged?.(known)),
      onPossibleSignOut(this.readAddress),
    )
    await this.readAddress()
  }

  /** After a sign-out, the address is no longer stored, and the next shopper is asked for one. */
  private readonly readAddress = async () => {
    const known = await addressManager.getLastLocation().catch(logIfBug)
    if (known?.address) return this.setAddress(known.address, parseRecord(known.addressObj))
    this.address = undefined
    this.needsAddress = true
  }

  override componentDidUpdate() {
    this.applyNewInputs()
    const { option } = this.props
    if (option?.query && option !== this.selectedOption) this.chooseOption(option)
  }

  override componentWillUnmount() {
    for (const stopListening of this.listeners) stopListening()
    this.latestRequest.ignorePending()
  }

  /** Loads the offers again if the page has set another product, other options or other stores. */
  private applyNewInputs() {
    const { merchantIds, productId, productOptions, option } = this.props
    const inputs = [merchantIds, productId, productOptions]
    if (sameContent(inputs, this.lastInputs)) return
    this.lastInputs = inputs
    // If the page hasn't set a new option, `option` still belongs to the last product.
    if (option === this.selectedOption) this.props.option = undefined
    this.oldOption = {}
    this.selectedOption = productOptions?.[0]
    if (this.address) this.load()
  }

  private setAddress(address: string, record?: object | null) {
    this.needsAddress = false
    this.address = address
    this.addressObj = record
    this.load()
  }

  /** Stores the address that the shopper has chosen, and loads the best offer for this address. */
  private saveAndSetAddress(place: string | GeocodedPlace | undefined) {
    if (typeof place === 'string' || !place?.formatted_address) return
    addressManager.storeAddress(place)
    this.setAddress(place.formatted_address, place)
  }

  private chooseOption(option: ProductOfferOption) {
    this.oldOption = this.selectedOption ?? {}
    this.selectedOption = option
    this.props.option = option
    if (this.address) this.load()
  }

  /** Finds the best store for the chosen option, then loads the product as that store sells it. */
  private readonly load = async () => {
    const isLatest = this.latestRequest.start()
    this.failure = undefined
    this.product = undefined
    const { merchantIds, productId, currentMerchantId } = this.props
    if (!merchantIds?.length || !productId) return
    try {
      const query = this.selectedOption?.query ?? []
      const answer = await backendApi.preferredMerchants(
        merchantIds,
        this.address,
        productId,
        query,
        currentMerchantId,
      )
      if (!isLatest()) return
      const stores = answer?.merchants ?? []
      if (!stores[0]) throw new Error('No merchant for this address')
      this.props.availableMerchants = stores
      this.notifyStoreChange(stores[0].merchant)

      const ids = stores.map(({ merchant }) => merchant.id)
      const found = await backendApi.search(ids, [productId], true)
      if (!isLatest()) return
      const product = found?.products?.[0]?.product
      const offered = product && findOptionBySize(product, this.props.merchant?.id, query)
      if (!offered) throw new Error("Can't load product")
      product.option = offered
      this.props.productChanged?.({ product })
      this.product = new ProductModel({ ...product, merchant_id: this.props.merchant?.id })
    } catch (reason) {
      if (!isLatest()) return
      console.error('Error in loading product:', reason)
      this.failure = 'status' in Object(reason) ? 'noAnswer' : 'unavailable'
    }
  }

  /**
   * Tells the page that another store's offer shows. The page sets `merchant` to that store before this
   * function returns.
   */
  private notifyStoreChange(merchant: MerchantRecord) {
    const { merchant: oldMerchant } = this.props
    if (sameId(merchant.id, oldMerchant?.id)) return
    this.props.merchantChanged?.({
      oldMerchant,
      merchant,
      currentOption: this.selectedOption,
      previousOption: this.oldOption,
    })
  }

  /** Shows another store's offer for the same option, after a tap in the list of stores. */
  private chooseStore(merchantId: string) {
    const { availableMerchants = [] } = this.props
    const offer = availableMerchants.find(({ merchant }) => sameId(merchant.id, merchantId))
    if (!offer) return
    this.notifyStoreChange(offer.merchant)
    const { product } = this
    const current = this.props.merchant?.id
    if (!product || !current) return
    const option = findSameOption(product, current)
    this.product = new ProductModel({ ...product, merchant_id: current, option })
  }

  render(props: BestStoreOfferProps) {
    const { product, selectedOption, address } = this
    const { productOptions = [], availableMerchants = [], merchant } = props
    const { merchantIds = [], currentMerchantId } = props
    if (!address)
      return (
        <AddressQuestion
          hidden={!this.needsAddress}
          productId={props.productId}
          productOptions={props.productOptions}
          onAddressChosen={place => this.saveAndSetAddress(place)}
        />
      )
    return (
      <div class="product-offers">
        <ProductOptionsContainer
          options={productOptions as unknown as ProductOptionRecord[]}
          selectedOption={selectedOption as ProductOptionRecord}
          hideSingleOption
          optionSelected={option => this.chooseOption(option as unknown as ProductOfferOption)}
        />
        {product && merchant && (
          <StoreOffer
            product={product}
            merchant={merchant}
            address={address}
            availableMerchants={availableMerchants}
            onStoreChosen={id => this.chooseStore(id)}
            onAddressChosen={place => this.saveAndSetAddress(place)}
          />
        )}
        {!product && !this.failure && <SpinnerIcon />}
        {this.failure === 'noAnswer' && (
          <NotLoaded
            title="This didn’t load"
            reason="Your connection may be weak."
            onRetry={this.load}
          />
        )}
        {this.failure === 'unavailable' && (
          <>
            <p role="status">
              The product is currently not available to be shipped to your address.
            </p>
            <BackInStockForm
              addressObj={this.addressObj ?? { full_address: address }}
              productId={this.props.productId}
              productQuery={[...(selectedOption?.query ?? [])]}
              merchantId={merchant?.id ?? (currentMerchantId || merchantIds[0])}
            />
            <AddressWithChangeButton
              key={address}
              initialAddress={address}
              modalLocation={ModalLocation.center}
              addressChanged={place => this.saveAndSetAddress(place)}
            />
          </>
        )}
      </div>
    )
  }
}

/** Finds the store's option with one of the wanted sizes. An option that also has a vintage doesn't match. */
function findOptionBySize(
  product: ProductRecord,
  merchantId: string | undefined,
  query: readonly object[],
) {
  const textOf = (params?: object) => JSON.stringify(copyFilledFields(params))
  const wantedTexts = query.map(size => textOf({ size }))
  return product.merchants
    ?.find(({ merchant_id }) => sameId(merchant_id, merchantId))
    ?.product_options?.find(({ option_params }) => wantedTexts.includes(textOf(option_params)))
}

function parseRecord(text: string | null): object | null {
  try {
    return JSON.parse(text ?? 'null')
  } catch {
    return null
  }
}
