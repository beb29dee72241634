/*
 * Stands in for a product's offers as long as no address is known. A place found in the search
 * stays in this component until the shopper presses Continue, and only then goes to
 * `onAddressChosen`. The caller stores it and loads the offers.
 */
import { Component } from 'preact'
import type { GeocodedPlace } from '../../outside/maps/places'
import { AddressSearch } from '../../pieces/address-search'
import { fitHeadingLevel } from '../fit-heading-level'
import type { ProductOfferOption } from './best-store-offer'
import { ProductStartingPrice } from './product-starting-price'

interface AddressQuestionProps {
  /** Hides the question while the page looks for a stored address. The estimated price loads meanwhile. */
  hidden: boolean
  /**
   * Without an id only the question shows. The id is also the key of the estimated price, so
   * another product gets a new price component instead of one with the last product's state.
   */
  productId?: string
  productOptions?: readonly ProductOfferOption[]
  onAddressChosen(place: GeocodedPlace): void
}

/** Shows a product's estimated price, and asks for the shopper's address. */
export class AddressQuestion extends Component<AddressQuestionProps> {
  private place?: GeocodedPlace

  render({ hidden, productId, productOptions, onAddressChosen }: AddressQuestionProps) {
    // The click handler uses the place that this render saw, the same one that decided whether the
    // button is enabled.
    const { place } = this
    return (
      <div class="product-offers" hidden={hidden}>
        {productId && (
          <ProductStartingPrice
            key={productId}
            productId={productId}
            productOptions={productOptions}
          />
        )}
        <h3 ref={fitHeadingLevel}>Enter your address for exact pricing and availability</h3>
        <AddressSearch
          label="Enter your address"
          placeFilter={{ country: 'US' }}
          onPlaceChosen={found => {
            this.place = found
          }}
        />
        <button
          type="button"
          class="pm-btn"
          disabled={!place}
          onClick={() => place && onAddressChosen(place)}
        >
          Continue
        </button>
      </div>
    )
  }
}
