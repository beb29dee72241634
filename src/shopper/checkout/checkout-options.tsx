import { Component, type ComponentType } from 'preact'
import type { LatLng } from '../../bridge/remote-functions'
import { failureCode, failureText } from '../../client/failure-text'
import type { AddressRecord } from '../../client/records/address'
import type { CartAtStore, RemoteCartItem } from '../../client/records/cart'
import type { MerchantRecord } from '../../client/records/merchant'
import { Alert } from '../../pieces/alert'
import { Skeleton } from '../../pieces/skeleton'
import { asList } from '../../tools/as-list'
import { sameId } from '../../tools/same-id'
import { redraw } from '../../view/redraw'

/** Props of the view that shows a store, and how much of the cart this store has in stock. */
export interface StoreCardProps {
  merchant: MerchantRecord
  /** Where the order is delivered. */
  destination?: LatLng
  isCurrent: boolean
  cartContent: RemoteCartItem[]
  onSelectStore(): void
}

interface CheckoutOptionsProps {
  /** Asks the backend what the cart would contain and cost at each store that the phone app offers. */
  loadCartsAtStores(): Promise<{ current_cart?: CartAtStore; carts?: CartAtStore[] } | undefined>
  /** The delivery address. */
  addressObject?: AddressRecord
  StoreCard: ComponentType<StoreCardProps>
  onSelect(cart: CartAtStore): void
}

/**
 * Lists the phone app's stores with what each has of the cart, so that the shopper can buy at another store.
 */
export class CheckoutOptions extends Component<CheckoutOptionsProps> {
  /** Undefined until the backend answers. */
  private cartAtEachStore?: CartAtStore[]
  /** The entry of `cartAtEachStore` for the store at which the shopper is buying now. */
  private currentCart?: CartAtStore
  private errorText = ''

  override componentDidMount() {
    void this.load()
  }

  private readonly load = async () => {
    this.errorText = ''
    try {
      const { current_cart, carts } = (await this.props.loadCartsAtStores()) ?? {}
      this.currentCart = current_cart
      // `carts` may contain the current store, too.
      const otherCarts = asList(carts).filter(
        ({ merchant }) => merchant && !sameId(merchant.id, current_cart?.merchant?.id),
      )
      this.cartAtEachStore = current_cart?.merchant ? [current_cart, ...otherCarts] : otherCarts
    } catch (failure) {
      console.error("Can't get checkout options", failureCode(failure))
      this.errorText = failureText(failure)
    }
    redraw()
  }

  render({ addressObject, StoreCard, onSelect }: CheckoutOptionsProps) {
    if (this.errorText)
      return (
        <>
          <Alert>{this.errorText}</Alert>
          <button type="button" class="button-pellmora-outline" onClick={this.load}>
            Try again
          </button>
        </>
      )
    if (!this.cartAtEachStore)
      return [1, 2, 3].map(card => (
        <div key={card} class="merchant-card-place-holder pm-card">
          <Skeleton lines={['60%', '90%', '40%']} />
        </div>
      ))
    return this.cartAtEachStore.map(cart => (
      <StoreCard
        key={cart.merchant.id}
        merchant={cart.merchant}
        destination={coordinatesOf(addressObject)}
        isCurrent={cart === this.currentCart}
        cartContent={cart.items}
        onSelectStore={() => onSelect(cart)}
      />
    ))
  }
}

function coordinatesOf(address?: AddressRecord): LatLng | undefined {
  const place = address?.address_properties ?? address?.location
  const [lat, lng] = [place?.lat, place?.lng].map(Number)
  return lat && lng ? { lat, lng } : undefined
}
