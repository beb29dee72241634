import { API_ERROR } from '../../../src/client/api-result'
import type { EventRecord } from '../../../src/client/records/event'
import type { Call, Handlers } from '../call'
import { flagOf } from '../parameters'
import { Refusal } from '../refusal'
import type { ShopEvent } from '../shop/events'
import { productRow } from './containers'

type Events = 'getEvents' | 'getEvent' | 'attendToEvent'

export const events: Pick<Handlers['merchants'], Events> = {
  getEvents: call => {
    const words = call.text('text').toLowerCase()
    const chosen = call.texts('merchant_ids')
    const stores = chosen.length ? chosen : [call.segment('merchant_id')]
    const from = call.text('start_time')
    const to = call.text('end_time')
    const turn = call.text('order_by').endsWith('DESC') ? -1 : 1
    const found = call.shop.events
      .filter(({ store }) => stores.includes(store))
      .map(event => eventRecord(call, event))
      .filter(({ title, description, start_time, end_time }) => {
        if (!`${title} ${description}`.toLowerCase().includes(words)) return false
        return (!from || end_time >= from) && (!to || start_time <= to)
      })
      .sort((a, b) => turn * a.start_time.localeCompare(b.start_time))
    return { events: call.page(found, 30) }
  },
  getEvent: call => ({ event: eventRecord(call, eventOf(call)) }),
  attendToEvent: call => {
    const event = eventOf(call)
    if (event.tickets) {
      throw new Refusal(API_ERROR.invalidTransition, 'This event needs a ticket.')
    }
    if (flagOf(call.parameters.attendance_status)) call.customer.attending.add(event.id)
    else call.customer.attending.delete(event.id)
    return { event: eventRecord(call, event) }
  },
}

function eventOf(call: Call): ShopEvent {
  return call.shop.event(call.segment('event_id'))
}

function eventRecord(call: Call, event: ShopEvent) {
  const { now, shop } = call
  const day = new Date(now.getFullYear(), now.getMonth(), now.getDate() + event.inDays)
  const start = new Date(day).setHours(event.opening)
  const end = start + event.hours * 60 * 60 * 1000
  const { id, name, address, phone_number, email } = shop.store(event.store)
  const products = event.products ?? []
  const record = {
    id: event.id,
    title: event.title,
    description: `<p>${event.about}</p>`,
    image: `/pictures/event/${event.picture}.svg`,
    start_time: new Date(start).toISOString(),
    end_time: new Date(end).toISOString(),
    all_day: Boolean(event.allDay),
    sale_end_date: new Date(start - 60 * 60 * 1000).toISOString(),
    url: `https://tarrowfinch.example/events/${event.id}`,
    online_event_url: event.online ?? '',
    phone_number,
    email,
    address: address.full_address,
    store_name: name,
    participating_merchants: [{ id, name, address: address.full_address }],
    product_ids: products,
    products_container: products.length
      ? productRow(call, 'On the table', event.store, products.map(shop.product, shop))
      : undefined,
    event_tickets_config: {
      enable: Boolean(event.tickets),
      ticket_price: event.tickets?.price ?? 0,
      available_tickets: event.tickets?.left ?? 0,
    },
    is_attending: call.session.customer?.attending.has(event.id) ?? false,
    loose_reference: `event-${event.id}`,
  }
  return record satisfies EventRecord
}
