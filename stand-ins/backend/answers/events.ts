/*
 * Lists, finds and renders store events, and records who comes to the free ones. The three
 * handlers all answer through eventRecord, which joins a stored event with its stores and products
 * and works out its times from the call's clock. That is why getEvents builds the records first
 * and then filters and sorts them. Attendance is a set of event ids on the customer, which
 * eventRecord reads back.
 */
import { API_ERROR } from '../../../src/client/api-result'
import type { EventRecord } from '../../../src/client/records/event'
import type { BackendCall, Handlers } from '../call'
import { flagOf } from '../parameters'
import { Refusal } from '../refusal'
import { eventTimes, type StoreEvent } from '../shop/events'
import { productRow } from './containers'

type EventOperation = 'getEvents' | 'getEvent' | 'attendToEvent'

/** Answers the calls about the events that stores hold, such as tastings. */
export const storeEventCallHandlers: Pick<Handlers['merchants'], EventOperation> = {
  getEvents: call => {
    // An empty search text matches every event, because every string includes the empty one.
    const searchText = call.text('text').toLowerCase()
    const chosenStores = call.texts('merchant_ids')
    // The store in the path counts only if no stores are listed in merchant_ids.
    const stores = chosenStores.length ? chosenStores : [call.pathValue('merchant_id')]
    const from = call.text('start_time')
    const to = call.text('end_time')
    // Any order that does not end in "DESC" sorts from early to late.
    const sign = call.text('order_by').endsWith('DESC') ? -1 : 1
    const found = call.database.events
      .filter(({ storeId }) => stores.includes(storeId))
      .map(event => eventRecord(call, event))
      .filter(({ title, description, start_time, end_time }) => {
        if (!`${title} ${description}`.toLowerCase().includes(searchText)) return false
        // A search for certain days skips events without a date.
        return (!from || (end_time ?? '') >= from) && (!to || (start_time && start_time <= to))
      })
      .sort(
        (a, b) =>
          sign * (a.start_time ?? AFTER_ALL_DATES).localeCompare(b.start_time ?? AFTER_ALL_DATES),
      )
    // The page is cut last, so that pages follow the sorted order of all matches.
    return { events: call.selectPage(found, 30) }
  },
  getEvent: call => ({ event: eventRecord(call, findEvent(call)) }),
  // Stores whether the shopper will come to a free event.
  attendToEvent: call => {
    const event = findEvent(call)
    if (event.tickets) {
      throw new Refusal(API_ERROR.invalidTransition, 'This event needs a ticket.')
    }
    // A set holds the answers, so sending the same one twice changes nothing.
    if (flagOf(call.parameters.attendance_status)) call.customer.attendedFreeEventIds.add(event.id)
    else call.customer.attendedFreeEventIds.delete(event.id)
    // Must come after the change above, since the record's is_attending is read from that set.
    return { event: eventRecord(call, event) }
  },
}

/** Stands for a missing date, so that events without a date are sorted like the latest events. */
const AFTER_ALL_DATES = '9999'

function findEvent(call: BackendCall): StoreEvent {
  return call.database.getEvent(call.pathValue('event_id'))
}

function eventRecord(call: BackendCall, event: StoreEvent) {
  const { database } = call
  // The contact details and the store's name come from the store that holds the event, even if
  // other stores take part.
  const { name, address, phone_number, email } = database.getStore(event.storeId)
  // Without products, product_ids is an empty list, but products_container is left undefined.
  const products = event.productIds ?? []
  const record = {
    id: event.id,
    title: event.title,
    description: `<p>${event.description}</p>`,
    image: event.pictureName && `/pictures/event/${event.pictureName}.svg`,
    ...eventTimes(event, call.now),
    all_day: Boolean(event.allDay),
    url: `https://tarrowfinch.example/events/${event.id}`,
    online_event_url: event.streamUrl ?? '',
    phone_number,
    email,
    address: event.hasNoAddress ? undefined : address.full_address,
    store_name: name,
    participating_merchants: [event.storeId, ...(event.otherStoreIds ?? [])].map(storeId => {
      // These names hide the outer ones, so each entry shows its own store. The store that holds
      // the event comes first.
      const { id, name, address } = database.getStore(storeId)
      return { id, name, address: address.full_address }
    }),
    product_ids: products,
    products_container: products.length
      ? productRow(call, '', event.storeId, products.map(database.getProduct, database))
      : undefined,
    event_tickets_config: {
      enable: Boolean(event.tickets),
      ticket_price: event.tickets?.price ?? 0,
      available_tickets: event.tickets?.left ?? 0,
    },
    is_attending: call.session.customer?.attendedFreeEventIds.has(event.id) ?? false,
    loose_reference: `event-${event.id}`,
  }
  return record satisfies EventRecord
}
