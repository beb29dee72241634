import type { ContainerRecord } from './container'

/** A tasting or another event of a store. */
export interface EventRecord {
  id: string
  /** The store that lists the event and sells its tickets. Missing if an event is loaded by itself. */
  merchant_id?: string
  title?: string
  /** HTML. */
  description?: string
  image?: string
  start_time?: string
  end_time?: string
  all_day?: boolean
  sale_end_date?: string
  url?: string
  online_event_url?: string
  phone_number?: string
  email?: string
  address?: string
  store_name?: string
  participating_merchants?: { id: string; name?: string; address?: string }[]
  product_ids?: string[]
  products_container?: ContainerRecord
  event_tickets_config?: { enable?: boolean; ticket_price?: number; available_tickets?: number }
  is_attending?: boolean
  /** The reference by which the shopper's ticket orders are listed. */
  loose_reference?: string
}
