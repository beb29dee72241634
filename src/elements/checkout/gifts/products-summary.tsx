/*
 * Renders a card with one section for each product in the cart and a single price below them. The
 * multiplication in a section is only text, such as "2 x", the price and "x 12 Recipients". The
 * sum isn't calculated from it: it is the value in the last of the purchase's bill rows, so the
 * total has to stay the last row.
 */
import { productOption } from '../../../models/option-texts'
import { ProductImage } from '../../../pieces/product-image'
import { formatMoney } from '../../../tools/money'
import type { GiftWizard } from './gift-wizard'

/** The gifts that each recipient gets, and the price for all recipients. */
export function ProductsSummary({ wizard }: { wizard: GiftWizard }) {
  const { cart, order } = wizard
  // Undefined until there is a saved order. The number is then left out of the text.
  const { recipientsCount } = order?.savedOrder ?? {}
  if (!cart.hasProducts) return <p class="pm-note">There is no gift in your cart yet.</p>
  return (
    <article class="products-summary pm-card">
      {cart.products.map(product => (
        <section key={product.option?.option_id}>
          <div class="pm-stage">
            <ProductImage product={product} hasNameBeside />
          </div>
          <div>
            <h3>{product.name}</h3>
            <p class="pm-note">{productOption(product.option)}</p>
            <p>
              {Number(product.quantity) > 1 && `${product.quantity} x `}
              <span class="pm-price" translate={false}>
                {formatMoney(product.price)}
              </span>{' '}
              x {recipientsCount} Recipients
            </p>
          </div>
        </section>
      ))}
      <p class="products-summary-sum">
        <b>Price: </b>
        <b translate={false}>{order?.purchase?.billRows?.at(-1)?.value}</b>
      </p>
    </article>
  )
}
