/*
 * Draws one event of a list as a card, with its picture, date, facts and ways to get in touch.
 * Everything comes from the event's record, and parts whose fields are empty are mostly left out.
 * Opening the event goes through the title's link or through an element around the card that
 * handles the tap. The other links therefore stop their clicks from bubbling, so that they do
 * their own work without opening the event too.
 */
import type { EventRecord } from '../../../client/records/event'
import { ChoiceLink } from '../../../pieces/choice-link'
import { EventPicture } from '../../../pieces/event-picture'
import { eventSpan } from '../../../pieces/event-time'
import { openInSystemBrowser } from '../../../pieces/open-in-system-browser'
import { ticketSaleEndText } from '../../../pieces/ticket-sale-end-text'
import { formatTime } from '../../../tools/format-time'
import { formatMoney } from '../../../tools/money'
import { safeUrl } from '../../../tools/safe-url'
import { stripMarkup } from '../../../tools/strip-markup'
import { IconLine } from '../icon-line'
import { eventDateText, eventHoursText } from './event-date-text'

interface EventCardProps {
  event: EventRecord
  /** Called after a tap on the card. Not needed if the page around the card handles the tap. */
  onOpen?(): void
}

/** An event in a list. A tap on the card opens the event: the link in the title is stretched over the card. */
export function EventCard({ event, onOpen }: EventCardProps) {
  const { title, image, description, email, phone_number, event_tickets_config } = event
  // The section with the details is left out if no text remains without the markup.
  const about = stripMarkup(description)
  // `More Details` in the foot is plain text without a handler, because a tap there lands on the
  // title's stretched link. Its icon is a ticket if the event has ticket sales enabled, and a
  // calendar otherwise.
  return (
    <article class="pm-feature pm-card" data-hook="container-single-event">
      <div class="feature-picture">
        <EventPicture image={image} />
        <LargeDate event={event} />
      </div>
      <div class="feature-text">
        <h2 class="feature-name">
          <ChoiceLink class="pm-covering pm-primary-alt-color" onChoose={onOpen}>
            {title}
          </ChoiceLink>
        </h2>
        <div class="feature-columns">
          <Facts event={event} />
          {about && (
            <section class="feature-details" data-hook="event-description">
              <h3>Details</h3>
              <p data-hook="details-section-description">{about}</p>
            </section>
          )}
        </div>
        <div class="feature-foot">
          <p class="feature-more pm-primary-alt-background pm-unfilled">
            <i class={`fa ${event_tickets_config?.enable ? 'fa-ticket' : 'fa-calendar-check'}`} />
            More Details
          </p>
          {email && (
            <a
              class="pm-icon-button"
              href={`mailto:${email}`}
              aria-label="Send an e-mail"
              data-hook="email-action"
              onClick={stopBubbling}
            >
              <i class="fa fa-envelope" />
            </a>
          )}
          {phone_number && (
            <a
              class="pm-icon-button"
              href={`tel:${phone_number}`}
              aria-label="Call"
              data-hook="phone-action"
              onClick={stopBubbling}
            >
              <i class="fa fa-phone" />
            </a>
          )}
        </div>
      </div>
    </article>
  )
}

/** Keeps a tap on a link from opening the event as well. */
function stopBubbling(click: MouseEvent) {
  // This doesn't prevent the browser's default action, so the links for mail and phone still open.
  click.stopPropagation()
}

/**
 * Shows the day and the short month of the start, such as `5 MAR`, also for an event that lasts
 * several days. `getDate` counts in the browser's time zone. An event without a known time span
 * gets no mark.
 */
function LargeDate({ event }: { event: EventRecord }) {
  const { start } = eventSpan(event) ?? {}
  if (!start) return null
  return (
    <p class="feature-mark pm-primary-alt-background">
      <b>{start.getDate()}</b> {formatTime(start, 'MMM').toUpperCase()}
    </p>
  )
}

function Facts({ event }: { event: EventRecord }) {
  const { store_name, address, online_event_url: online, product_ids } = event
  // Without ticket settings or a count there are 0 tickets. The whole ticket line is then left
  // out, including the price and the end of the sale.
  const { available_tickets = 0, ticket_price } = event.event_tickets_config ?? {}
  // An empty price also drops its parentheses. With 12 tickets at 25.5 the line reads `12 Tickets
  // Available ($25.50)`.
  const price = formatMoney(ticket_price)
  // For an event on one day this is the date, and `eventHoursText` adds the hours. For a longer
  // event this text already has both times, and `eventHoursText` returns an empty string.
  const day = eventDateText(event)
  const end = ticketSaleEndText(event)
  // The conditions on counts are real booleans, made with `> 0` and `Boolean`, because Preact
  // would print a bare `0` on the page.
  return (
    <ul class="feature-facts event-lines">
      {day && (
        <IconLine icon="clock">
          <b data-hook="event-range">{day}</b> {eventHoursText(event)}
        </IconLine>
      )}
      {(store_name || address) && (
        <IconLine icon="map-marker">
          <b>{store_name}</b> {address}
        </IconLine>
      )}
      {online && (
        <IconLine icon="video-camera">
          <a
            href={safeUrl(online)}
            target="_blank"
            rel="noopener"
            data-hook="online-event-link"
            onClick={click => {
              // The click must not reach an element around the card, which would open the event
              // besides the online address.
              stopBubbling(click)
              openInSystemBrowser(click)
            }}
          >
            {online}
          </a>
        </IconLine>
      )}
      {available_tickets > 0 && (
        <IconLine icon="ticket">
          {available_tickets} Tickets Available {price && `(${price}) `}
          {end && (
            <b class="pm-primary-alt-color" data-hook="event-sale-end-date">
              {end}
            </b>
          )}
        </IconLine>
      )}
      {Boolean(product_ids?.length) && (
        <IconLine icon="barcode">{product_ids?.length} Products</IconLine>
      )}
    </ul>
  )
}
