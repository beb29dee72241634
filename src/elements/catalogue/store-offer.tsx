/*
 * Draws what a shopper needs to buy one product from one store, and lets them move to another
 * store. `StoreOffer` first narrows the offers to those whose matching option passes the price
 * check, then decides from that list and from the cart which parts to show. `StoreChoice` draws
 * the list and reports a tap through `onStoreChosen`. Neither component keeps the chosen store: it
 * comes back as the `merchant` prop. `findSameOption` links both steps, because the filter and the
 * shown price must speak of the same option.
 */
import { Component } from 'preact'
import type { MerchantOffer, MerchantRecord } from '../../client/records/merchant'
import type { ProductModel } from '../../models/product-model'
import type { GeocodedPlace } from '../../outside/maps/places'
import { ChoiceRow } from '../../pieces/choice'
import { isZero } from '../../tools/is-zero'
import { formatPrice } from '../../tools/money'
import { safeUrl } from '../../tools/safe-url'
import { sameContent } from '../../tools/same-content'
import { sameId } from '../../tools/same-id'
import { settings } from '../../tools/settings'
import { fitHeadingLevel } from '../fit-heading-level'
import { cart } from '../services/cart'
import { AddressWithChangeButton } from './address-with-change-button'
import { DeliveryPrices } from './delivery-prices'
import { ModalLocation } from './modal-location'
import { OptionPrice } from './option-price'
import { ProductCartActions } from './product-cart-actions'

interface StoreOfferProps {
  product: ProductModel
  /** The shopper's address, not the store's. */
  address: string
  merchant: MerchantRecord
  /**
   * May contain `merchant` itself, which the list then marks as chosen.
   */
  availableMerchants: readonly MerchantOffer[]
  /**
   * Gets only the id. The view changes once the parent passes another `merchant`.
   */
  onStoreChosen(merchantId: string): void
  onAddressChosen(address: string | GeocodedPlace): void
}

/**
 * Shows a store's price for a product, with buttons to buy it. Below are the prices for delivery, and, if
 * several stores have the product for this address, a list of them.
 */
export function StoreOffer(props: StoreOfferProps) {
  const { product, address, merchant, onStoreChosen, onAddressChosen } = props
  // Both the check for other stores and the list use this narrowed array, so a store dropped here
  // cannot open an empty list.
  const availableMerchants = props.availableMerchants.filter(
    offer => !isZero(findSameOption(product, offer.merchant.id)?.price),
  )
  // Compares ids because the current store may be in the list too. If it is the only one there,
  // this is false and the list stays away.
  const hasOtherStores = availableMerchants.some(offer => !sameId(offer.merchant.id, merchant.id))
  // Decides three parts together: cart buttons or the "only in the store" text, the delivery
  // prices, and the closing note.
  const isForSale = cart().isForSale(product)
  const store = merchant.website ? (
    <a href={safeUrl(merchant.website)} target="_blank" rel="noopener">
      {merchant.name}
    </a>
  ) : (
    merchant.name
  )
  // The address is also the key of its component, so a new address makes Preact replace that
  // component instead of updating it, and it starts again from the new `initialAddress`.
  return (
    <div class="product-buy pm-in-order">
      <OptionPrice option={product.option} />
      {isForSale ? (
        <ProductCartActions product={product} styleGuide="product-page" />
      ) : (
        <p>Sold only in the store: {store}</p>
      )}
      <div class="offers-by-address pm-in-order">
        {isForSale && (
          <DeliveryPrices
            productId={product.id}
            optionId={product.option?.option_id}
            merchantId={merchant.id}
            address={address}
          />
        )}
        <AddressWithChangeButton
          key={address}
          initialAddress={address}
          modalLocation={ModalLocation.center}
          addressChanged={onAddressChosen}
        />
      </div>
      {hasOtherStores && (
        <StoreChoice {...{ product, merchant, availableMerchants, onStoreChosen }} />
      )}
      {isForSale && (
        <p class="pm-note">
          {/* The misspelt word stays: stores and shoppers have known this text since the first release. */}
          This order willl be fulfilled by {store} - a licensed Retailer on the{' '}
          <a href={settings.maker.website} target="_blank" rel="noopener">
            PELLMORA
          </a>{' '}
          network
        </p>
      )}
    </div>
  )
}

type StoreChoiceProps = Pick<
  StoreOfferProps,
  'product' | 'merchant' | 'availableMerchants' | 'onStoreChosen'
>

class StoreChoice extends Component<StoreChoiceProps> {
  /**
   * A plain field, not Preact state: changing it calls no `setState`, so the new value shows at
   * the next draw.
   */
  private isOpen = true

  render({ product, merchant, availableMerchants, onStoreChosen }: StoreChoiceProps) {
    return (
      <section class="other-stores">
        <h3 ref={fitHeadingLevel} class="other-stores-head">
          Additional Stores
          <button
            type="button"
            class="pm-clear-button"
            aria-expanded={this.isOpen}
            onClick={() => {
              this.isOpen = !this.isOpen
            }}
          >
            {this.isOpen ? 'Hide more options' : 'Show more options'}
          </button>
        </h3>
        {this.isOpen &&
          availableMerchants.map(({ merchant: store, offer_types }) => {
            // `store` is the row's store, while `merchant` stays the chosen one. The price is that
            // of the matching option, not of the store's first option.
            const price = formatPrice(findSameOption(product, store.id)?.price)
            return (
              <ChoiceRow
                key={store.id}
                chosen={sameId(store.id, merchant.id)}
                onClick={() => onStoreChosen(store.id)}
              >
                <span class="pm-item-text">
                  {store.name}
                  <small>{store.address?.full_address}</small>
                </span>
                <span class="price" translate={false}>
                  {price} + {deliveryWayText(offer_types)}
                </span>
              </ChoiceRow>
            )
          })}
      </section>
    )
  }
}

/** The most convenient way to get a product from a store: delivery, then shipping, then pick-up. */
function deliveryWayText({ delivery, shipping }: Record<string, boolean> = {}) {
  // The first true flag wins: with both delivery and shipping the text is "Delivery". With
  // neither, or without any offer types, it is "Pickup".
  if (delivery) return 'Delivery'
  return shipping ? 'Shipping' : 'Pickup'
}

/** Finds the store's option that is the same as the product's chosen option. */
export function findSameOption(product: ProductModel, merchantId: string) {
  // Stores may list the same bottle under different ids, so equal parameters also count: chosen
  // option 7 of 750 ml matches a store's option 12 if the parameters are the same. The first
  // option that passes either test wins. The result is undefined if the store has no offer or no
  // match.
  const { option } = product
  return product
    .offersFrom(merchantId)
    ?.product_options?.find(
      ({ option_id, option_params }) =>
        sameId(option_id, option?.option_id) ||
        (option_params && sameContent(option_params, option?.option_params)),
    )
}
