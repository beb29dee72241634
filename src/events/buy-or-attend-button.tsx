import type { EventRecord } from '../client/records/event'
import { Spinner } from '../pieces/spinner'
import { money } from '../tools/money'
import type { EventAttendance } from './event-attendance'

interface BuyOrAttendButtonProps {
  event: EventRecord
  entry: EventAttendance
  /** Given where tickets are bought on the merchant's own checkout page. */
  goToCheckout?(): void
}

/** The way into an event. It is filled once that is the shopper's. */
export function BuyOrAttendButton({ event, entry, goToCheckout }: BuyOrAttendButtonProps) {
  const { tickets } = entry
  const price = money(event.event_tickets_config?.ticket_price)
  if (!entry.hasLoaded)
    return (
      <button type="button" class="button-pellmora-outline" disabled aria-label="Loading">
        <Spinner />
      </button>
    )
  if (entry.needsTickets)
    return (
      <button
        type="button"
        class={lookOf(tickets)}
        onPointerOver={entry.preloadCheckout}
        onFocus={entry.preloadCheckout}
        onClick={() => (goToCheckout && !tickets ? goToCheckout() : void entry.openTickets())}
      >
        <i class="fa fa-ticket" />
        {tickets ? 'View Your Tickets' : `Get Tickets${price && ` (${price})`}`}
      </button>
    )
  const { is_attending } = event
  return (
    <button
      type="button"
      class={lookOf(is_attending)}
      aria-pressed={Boolean(is_attending)}
      onClick={() => void entry.attend()}
    >
      {is_attending && <i class="fa fa-check" />}
      I'm in!
    </button>
  )
}

function lookOf(isHers: unknown) {
  return isHers ? 'button-pellmora-alt' : 'button-pellmora-outline'
}
