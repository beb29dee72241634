import { succeeded } from '../../client/api-result'
import type { PlacedOrder, PlacedOrderAnswer } from '../../client/records/order'
import type { OfferType } from '../../client/records/search'
import type { CartItem } from '../../models/cart-item'
import { cartSender, wholeCartUpdate } from '../../models/cart-sender'
import type { ConfirmationDetails } from '../../models/order-memory'
import { orderPlacement } from '../../models/order-placement'
import { sameId } from '../../tools/same-id'
import type { CheckoutFlow } from './checkout-flow'
import { completeOrder } from './complete-order'

/**
 * Looks for an order whose answer never arrived, because the page that sent the order was closed or lost its
 * connection. If the store has that order, the shopper sees its confirmation now, and the ordered bottles
 * leave the cart.
 */
export async function recoverUnansweredOrder(flow: CheckoutFlow, merchantId: string) {
  const customer = flow.customerService.getCustomer() ?? {}
  const found =
    customer.id &&
    (await orderPlacement().findOrderOfClosedPage(
      customer.id,
      merchantId,
      () => flow.pendingCartLoad,
    ))
  if (!found || !succeeded(found) || !found.data) return
  const { data: answer, confirmationDetails: details } = found
  const { order } = answer
  order.price_descriptors ??= details?.bill
  answer.user = {
    name: customer.name,
    phone: customer.phone_number,
    delivery_address: customer.allAddresses?.find(({ id }) => sameId(id, details?.addressId)),
  }
  const { offerType = offerTypeOf(order), promoCode = '', due } = details ?? {}
  const [line] = flow.sdkCart.getCartItems()
  const { merchantId: cartStoreId, storedCartSync } = flow.sdkCart
  const hasLoadedCart = sameId(cartStoreId, merchantId) && !storedCartSync.isLoading
  completeOrder(
    {
      customer,
      backendAnswer: answer,
      lines: linesOf(answer, details),
      offerType,
      promoCode,
      dueDate: due ? new Date(due) : undefined,
    },
    flow,
  )
  // Empties the stored cart: before this page found the order, it may have saved the ordered bottles there.
  if (line && hasLoadedCart && flow.sdkCart.isCartEmpty())
    void cartSender().send(merchantId, wholeCartUpdate(line, []))
}

function offerTypeOf({ type }: PlacedOrder): OfferType {
  return type === 'pick_up' || type === 'shipping' ? type : 'delivery'
}

function linesOf({ order }: PlacedOrderAnswer, details?: ConfirmationDetails): CartItem[] {
  return (order.single_product_orders ?? []).flatMap(({ product, quantity, price: listed = 0 }) => {
    const [bought = product.option] = product.options ?? []
    if (!bought) return []
    const { price = listed, addOns } = details?.units[bought.option_id] ?? {}
    const option = { ...bought, selected_product_modifiers: addOns }
    return { ...product, option, quantity, price, merchant_id: option.merchant_id ?? '' }
  })
}
