import { succeeded } from '../../client/api-result'
import type { PriceDescriptor } from '../../client/records/order'
import type { Cart } from '../../models/cart'
import { generateCustomer } from '../../models/generate-customer'
import type { ConfirmationDetails } from '../../models/order-memory'
import { deepCopy } from '../../tools/same-content'
import { completeOrder } from './complete-order'
import type { OrderForm } from './order-form'
import { dueDate } from './order-times'

/**
 * Sends the order, and shows its confirmation. Throws if the store refuses the order.
 *
 * `again` means that the shopper wants a second order, although the store may have the first one, whose
 * answer was lost.
 */
export async function placeOrder(form: OrderForm, bill: PriceDescriptor[], again: boolean) {
  const { cart, customer, flow } = form
  // The shopper may go on shopping before the answer comes, so the ordered lines are copied.
  const lines = deepCopy(cart.getProductsList()) as ReturnType<Cart['getProductsList']>
  const { offer_type: offerType, promo_code: promoCode, order_note: note } = cart
  const due = dueDate(cart)
  const parameters = [
    generateCustomer(deepCopy(customer) as typeof customer),
    flow.sourceURL,
    form.paysWithStoreCredit,
    form.shippingOption?.code,
    form.orderedExtras,
    confirmationDetails(form, bill),
  ] as const
  const answer = await (again ? cart.orderAgain(...parameters) : cart.generateOrder(...parameters))
  if (!succeeded(answer) || !answer.data) throw answer
  const { order } = answer.data
  // If the backend's answer got lost, `order` was found in the shopper's order history instead. Orders there
  // have neither bill nor note.
  order.price_descriptors ??= bill
  order.order_note ??= note
  completeOrder(
    { customer, backendAnswer: answer.data, lines, offerType, promoCode, dueDate: due },
    flow,
  )
}

/**
 * What the browser stores of an order before it is sent. If this page is closed before the answer comes, the
 * next page needs these details to show the confirmation.
 */
function confirmationDetails(
  { cart, customer }: OrderForm,
  bill: PriceDescriptor[],
): ConfirmationDetails {
  const lines = cart.getProductsList()
  return {
    offerType: cart.offer_type,
    promoCode: cart.promo_code,
    due: dueDate(cart)?.getTime(),
    addressId: cart.isPickup() ? undefined : customer.default_address?.id,
    bill,
    units: Object.fromEntries(
      lines.map(({ option, price }) => [
        option.option_id,
        { price, addOns: option.selected_product_modifiers },
      ]),
    ),
  }
}
