import { Component, type ComponentType } from 'preact'
import type { AddressRecord } from '../../client/records/address'
import type { CheckoutOption, RemoteCartItem } from '../../client/records/cart'
import type { MerchantRecord } from '../../client/records/merchant'
import { wordsFor } from '../../client/words-for'
import { metresBetween } from '../../outside/maps/distance'
import { Alert } from '../../pieces/alert'
import { Skeleton } from '../../pieces/skeleton'
import { refresh } from '../../view/refresh'

/** A store, with what it has of the cart. */
export interface StoreCardProps {
  merchant: MerchantRecord
  /** "0.84", in miles; nothing for a store around the corner or at an unknown distance. */
  distance?: string
  isCurrent: boolean
  cartContent: RemoteCartItem[]
  onSelectStore(): void
}

interface CheckoutOptionsProps {
  /** Asks what the same cart would be at each of the app's stores. */
  getOptions(): Promise<{ current_cart?: CheckoutOption; carts?: CheckoutOption[] } | undefined>
  /** Where the order goes. */
  addressObject?: AddressRecord
  StoreCard: ComponentType<StoreCardProps>
  onSelect(option: CheckoutOption): void
}

/** The same bottles from another store. */
export class CheckoutOptions extends Component<CheckoutOptionsProps> {
  private options?: CheckoutOption[]
  private current?: CheckoutOption
  private fault = ''

  override componentDidMount() {
    void this.load()
  }

  private readonly load = async () => {
    this.fault = ''
    try {
      const { current_cart, carts = [] } = (await this.props.getOptions()) ?? {}
      this.current = current_cart
      this.options = [current_cart, ...carts].filter(option => option?.merchant) as CheckoutOption[]
    } catch (failure) {
      console.error("Can't get checkout options", wordsFor(failure))
      this.fault = wordsFor(failure)
    }
    refresh()
  }

  render({ addressObject, StoreCard, onSelect }: CheckoutOptionsProps) {
    if (this.fault)
      return (
        <>
          <Alert>{this.fault}</Alert>
          <button type="button" class="button-pellmora-outline" onClick={this.load}>
            Try again
          </button>
        </>
      )
    if (!this.options)
      return [1, 2, 3].map(place => (
        <div key={place} class="merchant-card-place-holder pm-card">
          <Skeleton lines={['60%', '90%', '40%']} />
        </div>
      ))
    return this.options.map(option => (
      <StoreCard
        key={option.merchant.id}
        merchant={option.merchant}
        distance={milesBetween(addressObject, option.merchant)}
        isCurrent={option === this.current}
        cartContent={option.items}
        onSelectStore={() => onSelect(option)}
      />
    ))
  }
}

const METRES_PER_MILE = 1609.344

function milesBetween(from: AddressRecord | undefined, { address }: MerchantRecord) {
  const place = from?.address_properties ?? from?.location
  const [lat, lng] = [place?.lat, place?.lng].map(Number)
  const to = address?.address_properties
  if (!lat || !lng || !to?.lat || !to.lng) return undefined
  const miles = metresBetween({ lat, lng }, { lat: to.lat, lng: to.lng }) / METRES_PER_MILE
  return miles < 0.005 ? undefined : miles.toFixed(2)
}
