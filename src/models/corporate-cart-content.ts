import type { CartContent } from '../bridge/cart-calls'
import type { CorporateOrderCart } from '../client/records/corporate-order'
import type { ProductRecord } from '../client/records/product'
import { sumAmounts } from '../tools/sum-amounts'
import { ProductModel } from './product-model'

/** The products of the cart, as the gift that a company sends to each recipient. */
export class CorporateCartContent {
  /** How the gifts reach the recipients: "delivery", "shipping" or "pick_up". */
  readonly offer_type: CartContent['offer_type']
  readonly products: readonly ProductModel[]
  /** The cart's record in the company's order. Despite its name this is no function. */
  readonly constructCorporateOrdersCart: CorporateOrderCart

  constructor({ products, offer_type }: CartContent = {}) {
    this.offer_type = offer_type
    this.products = (products ?? []).map(line => new ProductModel(withOnlyChosenOption(line)))
    this.constructCorporateOrdersCart = {
      offer_type,
      products: this.products.map(({ id, option, merchant_id = '', price = 0, quantity = 1 }) => ({
        product: {
          product_id: id,
          option_id: option?.option_id ?? '',
          merchant_id,
          price,
          quantity,
          // Company gifts have no add-ons.
          product_modifiers: [],
        },
      })),
    }
  }

  get hasProducts(): boolean {
    return this.products.length > 0
  }

  get numberOfProducts(): number {
    return this.products.length
  }

  get firstProduct(): ProductModel | undefined {
    return this.products[0]
  }

  /**
   * The price of the gift for one recipient. Company gifts have no add-ons, so the cart's own subtotal can be
   * higher.
   */
  get giftPrice(): number {
    const { products } = this.constructCorporateOrdersCart
    return sumAmounts(products.map(({ product }) => product.price * product.quantity))
  }
}

/** Returns a copy of a cart line in which the product has only its chosen option. */
function withOnlyChosenOption(line: ProductRecord): ProductRecord {
  const { option, merchant_id, quantity } = line
  const merchants = option && [{ merchant_id, product_options: [option] }]
  // Screens show `history_count` as the product's quantity, like "x2".
  return { ...line, merchants: merchants ?? line.merchants, history_count: quantity }
}
