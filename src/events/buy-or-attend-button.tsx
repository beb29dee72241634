/*
 * Draws one button for an event, in one of three forms: a disabled spinner until the ticket
 * request has ended, a ticket button, or an attendance toggle. What it shows comes from
 * `attendance` and `event`, and taps go back to `attendance`. Both must share one event record,
 * because `toggleAttendance` writes `is_attending` into the record that `attendance` holds.
 */
import type { EventRecord } from '../client/records/event'
import { SpinnerIcon } from '../pieces/spinner'
import { formatMoney } from '../tools/money'
import type { EventAttendance } from './event-attendance'

interface BuyOrAttendButtonProps {
  event: EventRecord
  attendance: EventAttendance
  /** If given, tickets are bought on the merchant's own checkout page. */
  goToCheckout?(): void
}

/** Button to buy tickets or to say "I'm in!". It is filled once the shopper has tickets or attends. */
export function BuyOrAttendButton({ event, attendance, goToCheckout }: BuyOrAttendButtonProps) {
  const { ticketOrder } = attendance
  // An empty price leaves the label at "Get Tickets", without brackets.
  const price = formatMoney(event.event_tickets_config?.ticket_price)
  if (!attendance.hasLoaded)
    return (
      <button type="button" class="button-pellmora-outline" disabled aria-label="Loading">
        <SpinnerIcon />
      </button>
    )
  // Even with `goToCheckout`, a shopper who has a ticket order goes to `openTicketsOrCheckout`,
  // which shows that order instead of selling again.
  if (attendance.needsTickets)
    return (
      <button
        type="button"
        class={buttonClass(ticketOrder)}
        onPointerOver={attendance.preloadCheckout}
        onFocus={attendance.preloadCheckout}
        onClick={() =>
          goToCheckout && !ticketOrder ? goToCheckout() : void attendance.openTicketsOrCheckout()
        }
      >
        <i class="fa fa-ticket" />
        {ticketOrder ? 'View Your Tickets' : `Get Tickets${price && ` (${price})`}`}
      </button>
    )
  const { is_attending } = event
  return (
    <button
      type="button"
      class={buttonClass(is_attending)}
      aria-pressed={Boolean(is_attending)}
      onClick={() => void attendance.toggleAttendance()}
    >
      {is_attending && <i class="fa fa-check" />}
      I'm in!
    </button>
  )
}

function buttonClass(isDone: unknown) {
  return isDone ? 'button-pellmora-alt' : 'button-pellmora-outline'
}
