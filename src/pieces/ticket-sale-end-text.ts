import { isValid } from 'date-fns'
import type { EventRecord } from '../client/records/event'
import { formatTime } from '../tools/format-time'

/** Tells until when an event's tickets are sold. Empty if no tickets are available, or if the end is unknown. */
export function ticketSaleEndText({ sale_end_date, event_tickets_config }: EventRecord): string {
  const hasTickets = Number(event_tickets_config?.available_tickets) > 0
  const end = new Date(sale_end_date ?? '')
  if (!hasTickets || !isValid(end)) return ''
  return end > new Date()
    ? `Sales ends at ${formatTime(end, 'MMMM d, yyyy h:mm a')}`
    : 'Sale has ended'
}
