/*
 * Draws one event of a list as a card with its picture, linked title, facts, plain description and
 * contact links. `EventCard` passes the whole event to `EventLines` but just the start time to
 * `DayMark`, and both work out their texts while rendering. Nothing here keeps state. Optional
 * data decides what appears: a missing date, place, ticket count or contact leaves out its part of
 * the card.
 */
import { format, isValid } from 'date-fns'
import type { ComponentChildren } from 'preact'
import type { EventRecord } from '../client/records/event'
import { ChoiceLink } from '../pieces/choice-link'
import { eventTime, isOneDay } from '../pieces/event-time'
import { money } from '../tools/money'
import { safeUrl } from '../tools/safe-url'
import { withoutMarkup } from '../tools/without-markup'
import { EventPicture } from './event-picture'
import { saleEnd } from './event-texts'

interface EventCardProps {
  event: EventRecord
  /** Where it has a page of its own, for another window. */
  address?: string
  /**
   * Reaches `ChoiceLink` as `onChoose`, next to `address` as its `href`. It gets no argument, so
   * the parent has to know which event the card stands for.
   */
  onOpen(): void
}

/** An event in a list. Its name covers the card and opens it. */
export function EventCard({ event, address, onOpen }: EventCardProps) {
  // `event_tickets_config` may be absent. The card then shows the calendar icon, just as it does
  // when `enable` is off.
  const { title, image, description, email, phone_number, event_tickets_config } = event
  // Computed before rendering because the section depends on the result: if no text is left, its
  // "Details" heading goes too.
  const about = withoutMarkup(description)
  return (
    <article class="pm-feature pm-card" data-hook="container-single-event">
      <div class="feature-picture">
        <EventPicture image={image} />
        <DayMark start={event.start_time} />
      </div>
      <div class="feature-text">
        <h2 class="feature-name">
          <ChoiceLink class="pm-primary-alt-color" href={address} onChoose={onOpen}>
            {title}
          </ChoiceLink>
        </h2>
        <div class="feature-columns">
          <EventLines event={event} />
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
            >
              <i class="fa fa-phone" />
            </a>
          )}
        </div>
      </div>
    </article>
  )
}

/** The day as one sees it from afar. */
function DayMark({ start }: { start?: string }) {
  // A missing start becomes an invalid date here instead of today's date, which `new Date()` would
  // give.
  const day = new Date(start ?? '')
  // `format` of date-fns throws a RangeError for an invalid date, so this check has to come first.
  if (!isValid(day)) return null
  return (
    <p class="feature-mark pm-primary-alt-background">
      <b>{day.getDate()}</b> {format(day, 'MMM').toUpperCase()}
    </p>
  )
}

/**
 * Collects the facts under the title. Each line has its own condition, so the list may end up
 * empty.
 */
function EventLines({ event }: { event: EventRecord }) {
  const { store_name, address, online_event_url: online, product_ids } = event
  // Without a ticket configuration the count is 0, which drops the ticket line, and with it the
  // price and the end of the sale.
  const { available_tickets = 0, ticket_price } = event.event_tickets_config ?? {}
  const day = eventTime(event)
  const end = saleEnd(event)
  // `Boolean()` around the number of products matters: Preact renders the number 0, so an empty
  // `product_ids` would otherwise print "0" in the list. The ticket line needs no such wrapper, as
  // its comparison already gives a boolean.
  return (
    <ul class="feature-facts event-lines">
      {day && (
        <Line icon="clock">
          <b data-hook="event-range">{day}</b> {isOneDay(event) && eventTime(event, true)}
        </Line>
      )}
      {(store_name || address) && (
        <Line icon="map-marker">
          <b>{store_name}</b> {address}
        </Line>
      )}
      {online && (
        <Line icon="video-camera">
          <a href={safeUrl(online)} target="_blank" rel="noopener" data-hook="online-event-link">
            {online}
          </a>
        </Line>
      )}
      {available_tickets > 0 && (
        <Line icon="ticket">
          {available_tickets} Tickets Available ({money(ticket_price)}){' '}
          {end && (
            <b class="pm-primary-alt-color" data-hook="event-sale-end-date">
              {end}
            </b>
          )}
        </Line>
      )}
      {Boolean(product_ids?.length) && <Line icon="barcode">{product_ids?.length} Products</Line>}
    </ul>
  )
}

/**
 * `icon` is the name without its prefix: "clock" becomes the class "fa fa-clock". The line is
 * drawn even without content, so callers check first.
 */
function Line({ icon, children }: { icon: string; children: ComponentChildren }) {
  return (
    <li>
      <i class={`fa fa-${icon}`} />
      <span>{children}</span>
    </li>
  )
}
