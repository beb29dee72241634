import type { CorporateOrderRecord } from '../../../src/client/records/corporate-order'
import type { Call, Handlers } from '../call'
import { listOf, recordOf, textOf } from '../parameters'

/** One gift to many people; each shopper has one such order in the making. */
export const corporateOrders: Handlers['corporateOrders'] = {
  get: orderOf,
  getCurrentOrder: orderOf,
  uploadRecipients: call => {
    const order = orderOf(call)
    order.recipients = listOf(call.parameters.recipients).map(sent => {
      const { name, email, phone_number, gift_note, address } = recordOf(sent)
      const [street = '', city = '', region = ''] = textOf(address).split(/,\s*/)
      const [state = '', zipcode = ''] = region.split(' ')
      return {
        id: crypto.randomUUID(),
        name: textOf(name),
        email: textOf(email),
        phone_number: textOf(phone_number),
        gift_note: textOf(gift_note),
        address: { street_address: street, city, state, zipcode, apt: '' },
      }
    })
    return order
  },
  updateRecipient: call => {
    const order = orderOf(call)
    const recipient = order.recipients?.find(({ id }) => id === call.segment('recipient_id'))
    const { name, email, phone_number, gift_note, address } = call.parameters
    const changes = { name, email, phone_number, gift_note, address }
    for (const [field, value] of Object.entries(changes)) {
      if (recipient && value !== undefined) Object.assign(recipient, { [field]: value })
    }
    return order
  },
  placeOrder: call => {
    const order = orderOf(call)
    order.state = 'pending'
    call.customer.corporateOrder = undefined
    return order
  },
}

function orderOf({ customer }: Call): CorporateOrderRecord {
  customer.corporateOrder ??= { id: crypto.randomUUID(), state: 'new', recipients: [] }
  return customer.corporateOrder
}
