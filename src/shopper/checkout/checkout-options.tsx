import { Component, type ComponentType } from 'preact'
import type { LatLng } from '../../bridge/remote-functions'
import { failureText } from '../../client/failure-text'
import type { AddressRecord } from '../../client/records/address'
import type { CheckoutOption, RemoteCartItem } from '../../client/records/cart'
import type { MerchantRecord } from '../../client/records/merchant'
import { Alert } from '../../pieces/alert'
import { Skeleton } from '../../pieces/skeleton'
import { asList } from '../../tools/as-list'
import { refresh } from '../../view/refresh'

/** A store, with what it has of the cart. */
export interface StoreCardProps {
  merchant: MerchantRecord
  /** Where the order goes. */
  destination?: LatLng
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
      const { current_cart, carts } = (await this.props.getOptions()) ?? {}
      this.current = current_cart
      this.options = [current_cart, ...asList(carts)].filter(
        option => option?.merchant,
      ) as CheckoutOption[]
    } catch (failure) {
      console.error("Can't get checkout options", failureText(failure))
      this.fault = failureText(failure)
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
        destination={placeOf(addressObject)}
        isCurrent={option === this.current}
        cartContent={option.items}
        onSelectStore={() => onSelect(option)}
      />
    ))
  }
}

function placeOf(address?: AddressRecord): LatLng | undefined {
  const place = address?.address_properties ?? address?.location
  const [lat, lng] = [place?.lat, place?.lng].map(Number)
  return lat && lng ? { lat, lng } : undefined
}
