/*
 * Takes a company gift order from an empty draft, through its list of recipients, to a placed
 * order. Orders live on the customer's account, and their records are changed in place and
 * returned. Whether an order can still change depends on its gifts field, not on the state in its
 * record.
 */
import { API_ERROR } from '../../../src/client/api-result'
import type { RecipientRecord } from '../../../src/client/records/corporate-order'
import type { BackendCall, Handlers } from '../call'
import { toDollars } from '../money'
import {
  listOf,
  type ParameterValue,
  type RequestParameters,
  recordOf,
  textOf,
} from '../parameters'
import { Refusal } from '../refusal'
import type { CorporateOrder } from '../state/customer'
import { requireFound } from '../state/database'
import { checkPrices, parseOrder } from './order'

/** Answers the calls about company gifts: a company sends the same gifts to many people. */
export const corporateOrderHandlers: Handlers['corporateOrders'] = {
  get: call => findOrder(call).record,

  // Returns the shopper's unplaced order at this store. If there is none, a new order begins.
  getCurrentOrder: call => {
    const { corporateOrders } = call.customer
    const storeId = call.database.getStore(call.pathValue('merchant_id')).id
    const unplaced = corporateOrders.find(other => other.storeId === storeId && !other.gifts)
    if (unplaced) return unplaced.record
    const order = { id: crypto.randomUUID(), state: 'new', recipients: [] }
    // New orders go to the front, so the list runs from newest to oldest.
    corporateOrders.unshift({ storeId, record: order })
    return order
  },

  uploadRecipients: call => {
    const { record } = findUnplacedOrder(call)
    // An upload replaces the whole list and gives everyone a new id, so recipient ids from an
    // earlier upload no longer match.
    record.recipients = listOf(call.parameters.recipients).map(readRecipient)
    return record
  },

  updateRecipient: call => {
    const { record } = findUnplacedOrder(call)
    const id = call.pathValue('recipient_id')
    const recipient = requireFound(
      record.recipients?.find(recipient => recipient.id === id),
      'recipient',
    )
    const { name, email, phone_number, gift_note, address } = call.parameters
    if (name === '') throw new Refusal(API_ERROR.missingParameter, 'Who gets this gift?')
    // Naming the fields keeps a request from changing others, such as the recipient's id. A field
    // left out keeps its value, while an empty text clears it, except for the name, which is
    // refused above.
    const changes = { name, email, phone_number, gift_note, address }
    for (const [field, value] of Object.entries(changes))
      if (value !== undefined) Object.assign(recipient, { [field]: value })
    return record
  },

  placeOrder: call => {
    const corporateOrder = findUnplacedOrder(call)
    const { record } = corporateOrder
    const giftsForEach = parseOrder(call.database, call.recordValue('cart_content'))
    // The price and recipient checks come before the first change, so a refused order stays a
    // draft.
    checkPrices(giftsForEach)
    const recipientCount = record.recipients?.length
    if (!recipientCount)
      throw new Refusal(API_ERROR.missingParameter, 'Nobody gets these gifts yet.')
    const priceForEach = giftsForEach.lines.reduce(
      (sum, { option, quantity }) => sum + option.price * quantity,
      0,
    )
    // Setting gifts is what closes the order: from here on findUnplacedOrder refuses it, and
    // getCurrentOrder starts a new one.
    corporateOrder.gifts = giftsForEach.lines.map(
      ({ product, quantity }) => `${quantity} ${product.id}`,
    )
    // Every recipient gets the full set. Two bottles at 1500 cents come to 3000 for each person,
    // so ten recipients make 30000 cents, or $300.
    corporateOrder.total = toDollars(priceForEach * recipientCount)
    record.state = 'pending'
    return record
  },
}

function findOrder(call: BackendCall): CorporateOrder {
  const id = call.pathValue('corporate_order_id')
  return requireFound(
    call.customer.corporateOrders.find(({ record }) => record.id === id),
    'order',
  )
}

function findUnplacedOrder(call: BackendCall): CorporateOrder {
  const corporateOrder = findOrder(call)
  if (!corporateOrder.gifts) return corporateOrder
  throw new Refusal(API_ERROR.invalidTransition, 'This order has been placed already.')
}

/** Reads a recipient, whose address is one text: "40 Quillmoor Lane, Providence, RI 02903". */
function readRecipient(sent: ParameterValue): RecipientRecord {
  const { name, email, phone_number, gift_note, address }: RequestParameters = recordOf(sent)
  // The example splits at its commas into street, city and "RI 02903", which the next line splits
  // at the space. Parts that are absent become empty texts.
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
