/*
 * Shows the choice between a shopper's current cart and the same cart at another store. The
 * sample's getOptions supplies both carts at once, and CheckoutOptions draws them with the
 * StoreCard component defined here, which passes the cart's lines on to CartCheckoutItems.
 */
import { CartCheckoutItems } from '../../../../src/shopper/checkout/cart-checkout-items'
import {
  CheckoutOptions,
  type StoreCardProps,
} from '../../../../src/shopper/checkout/checkout-options'
import { Piece } from './piece'

/**
 * The same id serves as product and option, so the line's option_id finds its price in
 * product_options. The line holds 2 units, the merchant has 9.
 */
const line = (id: string, name: string, price: number) => ({
  option_id: id,
  quantity: 2,
  product: {
    id,
    name,
    merchants: [{ product_options: [{ option_id: id, price, quantity: 9 }] }],
  },
})
const HERE = [
  line('barbera', 'Vellorotta Barbera', 18.99),
  line('rioja', 'Torrebruna Rioja', 15.99),
]

/**
 * The name goes into the address too: "Thames" gives "12 Thames Street, RI".
 */
const store = (id: string, name: string, items: typeof HERE) => ({
  merchant: { id, name, address: { full_address: `12 ${name} Street, RI` } },
  items,
})

/** What a shopper's cart would be elsewhere, for an app with several stores. */
export function OtherStores() {
  // The current store has both wines. The other gets HERE.slice(0, 1), the Barbera alone, so that
  // the two carts differ.
  return (
    <Piece title="The same bottles from another store">
      <CheckoutOptions
        getOptions={async () => ({
          current_cart: store('one', 'Wickenden', HERE),
          carts: [store('other', 'Thames', HERE.slice(0, 1))],
        })}
        StoreCard={StoreCard}
        onSelect={() => {}}
      />
    </Piece>
  )
}

/**
 * The current store gets a badge in place of the select button, so it can't be selected again from
 * its own card.
 */
function StoreCard(props: StoreCardProps) {
  const { merchant, distance, isCurrent, cartContent, onSelectStore } = props
  return (
    <article class="merchant-card pm-card">
      <div class="gallery-modal">
        <h3 class="pm-primary-alt-color">{merchant.name}</h3>
        {isCurrent ? (
          <div>
            <span class="pm-badge">Current Store</span>
          </div>
        ) : (
          <button type="button" class="pm-clear-button" onClick={onSelectStore}>
            Select Store
          </button>
        )}
        <p class="pm-note">{merchant.address?.full_address}</p>
        {distance && (
          <p class="pm-note" translate={false}>
            {distance} mi
          </p>
        )}
      </div>
      <CartCheckoutItems cartProducts={cartContent} />
    </article>
  )
}
