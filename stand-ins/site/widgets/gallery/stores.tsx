/*
 * Shows a list of the sample backend's stores in three styles, and a shopper's cart at the two
 * nearest ones. The stores are sorted by distance and their picture paths completed once, when the
 * module loads, and both samples use that result. A click in any of the three lists sets one
 * shared id, which the first two lists compare with each store to mark the chosen one.
 */
import type { MerchantRecord } from '../../../../src/client/records/merchant'
import { CheckoutOptions } from '../../../../src/shopper/checkout/checkout-options'
import { MerchantCardBase } from '../../../../src/stores/merchant-card-base'
import { MerchantCardCart } from '../../../../src/stores/merchant-card-cart'
import { MerchantListItem, MerchantSearchItem } from '../../../../src/stores/merchant-items'
import { MerchantList } from '../../../../src/stores/merchant-list'
import { milesText, nearestFirst } from '../../../../src/stores/nearness'
import { createExtraStores } from '../../../backend/shop/extra-stores'
import { createDefaultStores } from '../../../backend/shop/stores'
import { SampleSection } from './sample-section'

/**
 * The option_id must be the same on the line and in product_options, since it links the line to
 * its price.
 */
const createCartLine = (id: string, name: string, price: number) => ({
  option_id: id,
  quantity: 2,
  product: {
    id,
    name,
    merchants: [{ product_options: [{ option_id: id, price, quantity: 9 }] }],
  },
})
const CART_LINES = [
  createCartLine('barbera', 'Vellorotta Barbera', 18.99),
  createCartLine('rioja', 'Torrebruna Rioja', 15.99),
]
const SHOPPERS_POSITION = { lat: 41.83, lng: -71.41 }
const BACKEND_ORIGIN = 'http://127.0.0.1:3001'
/**
 * Sorting has to come before the destructuring below, which takes the first two entries as the
 * nearest stores.
 */
const STORES = nearestFirst<MerchantRecord>(
  [...createDefaultStores(), ...createExtraStores()],
  SHOPPERS_POSITION,
).map(store => {
  // A store may have no app_info; the empty object lets the destructuring give undefined instead
  // of throwing.
  const { feature_path } = store.app_info ?? {}
  return { ...store, app_info: { feature_path: feature_path && BACKEND_ORIGIN + feature_path } }
})
/**
 * The cast promises at least two stores. With none, reading nearest.id below would throw.
 */
const [nearest, secondNearest] = STORES as [MerchantRecord, MerchantRecord]

let chosenId = nearest.id
/**
 * Only stores the id. The marks move when the lists are next rendered and compare it again.
 */
const choose = ({ id }: MerchantRecord) => {
  chosenId = id
}

/**
 * The second store gets just the first cart line, so the sample shows a store that can't supply
 * the whole cart.
 */
export function CartAtOtherStoresSample() {
  return (
    <SampleSection title="The same bottles from another store">
      <CheckoutOptions
        loadCartsAtStores={async () => ({
          current_cart: { merchant: nearest, items: CART_LINES },
          carts: [{ merchant: secondNearest, items: CART_LINES.slice(0, 1) }],
        })}
        addressObject={{ location: SHOPPERS_POSITION }}
        StoreCard={MerchantCardCart}
        onSelect={() => {}}
      />
    </SampleSection>
  )
}

/** Shows the same stores in three kinds of lists. Some lack a picture, hours or an address. */
export function StoreListSamples() {
  return (
    <SampleSection title="Stores" wide>
      <div class="gallery-stores">
        <MerchantList
          merchants={STORES}
          emptyText="None"
          onRetry={() => {}}
          renderStore={store => (
            <MerchantCardBase
              merchant={store}
              isCurrent={store.id === chosenId}
              distance={milesText(store, SHOPPERS_POSITION)}
              onSelectStore={choose}
            />
          )}
        />
        <MerchantList
          merchants={STORES}
          emptyText="None"
          onRetry={() => {}}
          renderStore={store => (
            <MerchantSearchItem
              merchant={store}
              searchTerm="street finch"
              isSelected={store.id === chosenId}
              onSelect={choose}
            />
          )}
        />
        <MerchantList
          merchants={STORES}
          emptyText="None"
          onRetry={() => {}}
          renderStore={store => (
            <MerchantListItem
              merchant={store}
              distance={milesText(store, SHOPPERS_POSITION)}
              onSelect={choose}
            />
          )}
        />
      </div>
    </SampleSection>
  )
}
