import { tracker } from '../../bridge/analytics/analytics-dispatcher'
import { succeeded } from '../../client/api-result'
import type { PlacedOrderAnswer, PriceDescriptor } from '../../client/records/order'
import type { Cart } from '../../models/cart'
import type { CartItem } from '../../models/cart-item'
import { generateCustomer } from '../../models/generate-customer'
import { placement } from '../../models/placement'
import { copyOf } from '../../tools/same-content'
import type { CheckoutShell, ConfirmedOrder } from './checkout-shell'
import type { OrderForm } from './order-form'
import { dueDate } from './order-times'
import { takeOrdered } from './take-ordered'

/** Sends the order as it is now. A refusal is thrown; she may have gone on by the time of its answer. */
export async function placeOrder(form: OrderForm, bill: PriceDescriptor[], again: boolean) {
  const { cart, customer, shell } = form
  const lines = copyOf(cart.getProductsList()) as ReturnType<Cart['getProductsList']>
  const { offer_type: offerType, promo_code: promoCode, order_note: note } = cart
  const due = dueDate(cart)
  const wishes = [
    generateCustomer(copyOf(customer) as typeof customer),
    shell.sourceURL,
    form.usesCredit,
    form.shippingOption?.code,
    form.options,
  ] as const
  const answer = await (again ? cart.orderAgain(...wishes) : cart.generateOrder(...wishes))
  if (!succeeded(answer) || !answer.data) throw answer
  const { order } = answer.data
  // When the answer got lost, the history told of the order, but not all of it.
  order.price_descriptors ??= bill
  order.order_note ??= note
  tellOf({ customer, answer: answer.data, lines, offerType, promoCode, due }, shell)
}

/**
 * An earlier page may have been left, or have lost its connection, before the answer to its order
 * came. If the store has it, this page tells of it.
 */
export async function tellOfLostOrder(shell: CheckoutShell, merchantId: string) {
  const customer = shell.customers.getCustomer() ?? {}
  const storedCart = () => shell.storedCart
  const answer = customer.id && (await placement().lookUp(customer.id, merchantId, storedCart))
  if (!answer || !succeeded(answer) || !answer.data) return
  const lines = linesOf(answer.data)
  const { type } = answer.data.order
  const offerType = type === 'pick_up' || type === 'shipping' ? type : 'delivery'
  tellOf({ customer, answer: answer.data, lines, offerType, promoCode: '' }, shell)
}

function linesOf({ order }: PlacedOrderAnswer): CartItem[] {
  return (order.single_product_orders ?? []).flatMap(({ product, quantity, price = 0 }) => {
    const [option = product.option] = product.options ?? []
    const merchant_id = option?.merchant_id ?? ''
    return option ? { ...product, option, quantity, price, merchant_id } : []
  })
}

/** The store has it: analytics, the cart and the shopper hear of it, each once. */
function tellOf(confirmed: ConfirmedOrder, shell: CheckoutShell) {
  const { answer, lines } = confirmed
  const { order } = answer
  tracker().trackView('Confirmation', 'confirmation')
  tracker().trackEvent('Confirmation', 'success', shell.sourceURL)
  tracker().purchase(
    {
      merchantId: lines[0]?.merchant_id ?? '',
      getProductsList: () => lines.map(line => ({ ...line, name: line.name ?? '' })),
    },
    { ...order, total_amount: order.total_amount ?? '', tax_amount: order.tax_amount ?? '' },
  )
  // Whoever counts sales hears of this one before the cart is empty.
  shell.confirm(confirmed)
  takeOrdered(shell.sdkCart, lines)
}
