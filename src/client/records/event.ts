import type { ContainerRecord } from './container'

/** A tasting or another event of a store. */
export interface EventRecord {
  id: string
  /** The store that lists the event and sells its tickets. Missing in the answer about a single event. */
  merchant_id?: string
  title?: string
  /** HTML. */
  description?: string
  image?: string
  start_time?: string
  end_time?: string
  all_day?: boolean
  /** Until when tickets are sold. */
  sale_end_date?: string
  /** A web page about the event. */
  url?: string
  /** The web page on which an online event takes place. */
  online_event_url?: string
  phone_number?: string
  email?: string
  address?: string
  /** The name of the store in which the event takes place. Another store may sell the tickets. */
  store_name?: string
  /** The stores that take part in the event. */
  participating_merchants?: { id: string; name?: string; address?: string }[]
  /** The ids of the products that the event is about. */
  product_ids?: string[]
  /** The products that the event is about, with all their data, as a list for the event's page. */
  products_container?: ContainerRecord
  event_tickets_config?: { enable?: boolean; ticket_price?: number; available_tickets?: number }
  /** Whether the signed-in shopper has promised to come. */
  is_attending?: boolean
  /** A text that the backend stores with each order of the event's tickets, to find these orders later. */
  loose_reference?: string
}
