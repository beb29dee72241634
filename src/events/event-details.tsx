/*
 * Lists the practical facts of an event as rows, followed by a map. `EventDetails` builds the rows
 * and orders them by `isWide`, while `Fact` and `LinkedFact` drop rows that have nothing to show.
 * The chosen store isn't kept here: `StoreSelect` reports it through `onStoreSelected` and
 * displays whatever comes back as `store`. The address is read from the event at each render, so a
 * changed `event.address` shows up with the next one.
 */
import type { ComponentChildren } from 'preact'
import type { EventRecord } from '../client/records/event'
import { shellPlugin } from '../outside/native-shell'
import { eventTime } from '../pieces/event-time'
import { inBackground } from '../tools/in-background'
import { openURL } from '../tools/open-url'
import { phoneFormat } from '../tools/phone-format'
import { safeUrl } from '../tools/safe-url'
import { settings } from '../tools/settings'
import { EventMap } from './event-map'

export type ParticipatingStore = NonNullable<EventRecord['participating_merchants']>[number]

interface EventDetailsProps {
  event: EventRecord
  /** The store that the shopper has selected in the list of participating stores. */
  store?: ParticipatingStore
  /**
   * Gets the very object from `event.participating_merchants`, not a copy. Pass the same object
   * back as `store`, because the select looks it up by identity.
   */
  onStoreSelected(store: ParticipatingStore): void
  isWide: boolean
  /** Whether our app runs on a phone: a tap on the event's address then opens the phone's maps app. */
  isPhone?: boolean
}

/** Time, place and contact of an event. */
export function EventDetails(props: EventDetailsProps) {
  const { event, isWide, isPhone } = props
  const { phone_number, email, address, online_event_url: onlineUrl } = event
  const times = (
    <>
      <Fact icon="calendar">{eventTime(event)}</Fact>
      <Fact icon="clock">{eventTime(event, true)}</Fact>
    </>
  )
  const moreDetails = (
    <LinkedFact icon="info-circle" href={event.url}>
      More details
    </LinkedFact>
  )
  // The number is formatted twice: with `true` for the `tel:` link, and without it for the text
  // that the shopper reads.
  const contact = (
    <>
      {phone_number && (
        <LinkedFact icon="phone" href={`tel:${phoneFormat(phone_number, true)}`}>
          <span translate={false}>{phoneFormat(phone_number)}</span>
        </LinkedFact>
      )}
      {email && (
        <LinkedFact icon="envelope" href={`mailto:${email}`}>
          {email}
        </LinkedFact>
      )}
    </>
  )
  const stores = <StoreSelect {...props} />
  // The address and the online link follow the other rows in both layouts. An event with an online
  // URL gets no map, even if it has an address.
  return (
    <section class="event-details">
      <div class="event-facts">
        {isWide ? [times, moreDetails, stores, contact] : [stores, times, contact, moreDetails]}
        {address && (
          <button type="button" class="pm-item" onClick={() => openDirections(event, isPhone)}>
            <i class="fa fa-map-marker" />
            <span>{address}</span>
          </button>
        )}
        <LinkedFact icon="video-camera" href={onlineUrl}>
          {onlineUrl}
        </LinkedFact>
      </div>
      {!onlineUrl && address && <EventMap address={address} />}
    </section>
  )
}

/**
 * Opens directions in the native plugin if there is one, or else a map search in the browser.
 */
function openDirections({ address = '', title = '' }: EventRecord, isPhone?: boolean) {
  const names = { destinationName: title, startName: 'Your location' }
  // The plugin is looked up just on phones. If the lookup gives nothing there, the map search is
  // used as well.
  const navigation = isPhone ? shellPlugin('navigation') : undefined
  // Encoding keeps the address in one piece within the URL: "Pier 1 & 2" becomes
  // "Pier%201%20%26%202", so its "&" can't start another parameter.
  if (navigation) inBackground(navigation.navigate(address, names))
  else openURL(settings.mapSearch + encodeURIComponent(address))
}

/** Lets the shopper choose one of the stores that take part in the event. */
function StoreSelect({ event, store, onStoreSelected }: EventDetailsProps) {
  const stores = event.participating_merchants ?? []
  if (!stores.length) return null
  // Options are numbered by position. With two stores and the second one chosen, `indexOf` gives
  // 1, which selects the option with value 1; picking the first sends "0", and `stores[0]` is
  // reported. The blank option exists just until a store is set.
  return (
    <label class="event-stores pm-item">
      <b>Select Store:</b>
      <span class="pm-select">
        <select
          class="pm-input"
          value={store ? stores.indexOf(store) : ''}
          onChange={({ currentTarget: { value } }) => onStoreSelected(stores[Number(value)]!)}
        >
          {!store && <option value="" />}
          {stores.map(({ name }, index) => (
            <option value={index}>{name}</option>
          ))}
        </select>
      </span>
    </label>
  )
}

interface FactProps {
  icon: string
  children: ComponentChildren
}

/** A line with an icon and a text. Without a text, the line is left out. */
function Fact({ icon, children }: FactProps) {
  if (!children) return null
  return (
    <div class="pm-item">
      <i class={`fa fa-${icon}`} /> {children}
    </div>
  )
}

/**
 * Combines the icon row with a link, and leaves the row out if `safeUrl` returns nothing for
 * `href`.
 */
function LinkedFact({ icon, href, children }: FactProps & { href?: string }) {
  const url = safeUrl(href)
  if (!url) return null
  // Web pages open in a new tab. A `tel:` or `mailto:` link gets no target, since it starts
  // another app and would leave an empty tab behind.
  const isPage = !/^(tel|mailto):/.test(url)
  return (
    <a class="pm-item" href={url} target={isPage ? '_blank' : undefined} rel="noopener">
      <i class={`fa fa-${icon}`} /> {children}
    </a>
  )
}
