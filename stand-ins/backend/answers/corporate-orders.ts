import { API_ERROR } from '../../../src/client/api-result'
import type { RecipientRecord } from '../../../src/client/records/corporate-order'
import type { BackendCall, Handlers } from '../call'
import { toDollars } from '../money'
import { listOf, type Parameter, type Parameters, recordOf, textOf } from '../parameters'
import { Refusal } from '../refusal'
import type { CompanyOrder } from '../state/customer'
import { requireFound } from '../state/database'
import { checkPrices, readOrder } from './order'

/**
 * Orders of the same gift for many people. A shopper has at most one unplaced order at each store.
 */
export const corporateOrderHandlers: Handlers['corporateOrders'] = {
  get: call => companyOrderOf(call).order,

  // Creates an order if the shopper has no unplaced one at this store.
  getCurrentOrder: call => {
    const { companyOrders } = call.customer
    const storeId = call.database.store(call.pathValue('merchant_id')).id
    const unplaced = companyOrders.find(other => other.storeId === storeId && !other.gifts)
    if (unplaced) return unplaced.order
    const order = { id: crypto.randomUUID(), state: 'new', recipients: [] }
    companyOrders.unshift({ storeId, order })
    return order
  },

  uploadRecipients: call => {
    const { order } = unplacedOrderOf(call)
    order.recipients = listOf(call.parameters.recipients).map(readRecipient)
    return order
  },

  updateRecipient: call => {
    const { order } = unplacedOrderOf(call)
    const id = call.pathValue('recipient_id')
    const recipient = requireFound(
      order.recipients?.find(recipient => recipient.id === id),
      'recipient',
    )
    const { name, email, phone_number, gift_note, address } = call.parameters
    if (name === '') throw new Refusal(API_ERROR.missingParameter, 'Who gets this gift?')
    const changes = { name, email, phone_number, gift_note, address }
    for (const [field, value] of Object.entries(changes))
      if (value !== undefined) Object.assign(recipient, { [field]: value })
    return order
  },

  placeOrder: call => {
    const companyOrder = unplacedOrderOf(call)
    const { order } = companyOrder
    const giftsForEach = readOrder(call.database, call.fields('cart_content'))
    checkPrices(giftsForEach)
    const recipientCount = order.recipients?.length
    if (!recipientCount)
      throw new Refusal(API_ERROR.missingParameter, 'Nobody gets these gifts yet.')
    const priceForEach = giftsForEach.lines.reduce(
      (sum, { option, quantity }) => sum + option.price * quantity,
      0,
    )
    companyOrder.gifts = giftsForEach.lines.map(
      ({ product, quantity }) => `${quantity} ${product.id}`,
    )
    companyOrder.total = toDollars(priceForEach * recipientCount)
    order.state = 'pending'
    return order
  },
}

function companyOrderOf(call: BackendCall): CompanyOrder {
  const id = call.pathValue('corporate_order_id')
  return requireFound(
    call.customer.companyOrders.find(({ order }) => order.id === id),
    'order',
  )
}

/** Finds an order that can still be changed; refuses to change a placed one. */
function unplacedOrderOf(call: BackendCall): CompanyOrder {
  const companyOrder = companyOrderOf(call)
  if (!companyOrder.gifts) return companyOrder
  throw new Refusal(API_ERROR.invalidTransition, 'This order has been placed already.')
}

/** Reads a recipient, whose address is one text: "40 Quillmoor Lane, Providence, RI 02903". */
function readRecipient(sent: Parameter): RecipientRecord {
  const { name, email, phone_number, gift_note, address }: Parameters = recordOf(sent)
  const [street_address = '', city = '', region = ''] = textOf(address).split(/,\s*/)
  const [state = '', zipcode = ''] = region.split(' ')
  return {
    id: crypto.randomUUID(),
    name: textOf(name),
    email: textOf(email),
    phone_number: textOf(phone_number),
    gift_note: textOf(gift_note),
    address: { street_address, city, state, zipcode, apt: '' },
  }
}
