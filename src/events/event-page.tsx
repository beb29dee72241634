import { Component, createRef } from 'preact'
import type { EventRecord } from '../client/records/event'
import { ShareBar } from '../common/share-bar'
import { EventPicture } from '../pieces/event-picture'
import { eventTime, isOneDay } from '../pieces/event-time'
import { openInSystemBrowser } from '../pieces/open-in-system-browser'
import { recoverFocus } from '../pieces/recover-focus'
import { scrollToStart } from '../pieces/scroll-to-start'
import { ticketSaleEndText } from '../pieces/ticket-sale-end-text'
import { ContainerView } from '../products/containers/container-view'
import { reloadAfterReopening } from '../tools/reopenings'
import { safeUrl } from '../tools/safe-url'
import { sameId } from '../tools/same-id'
import { fixNbspSpelling } from '../tools/strip-markup'
import { Markup } from '../view/markup'
import { BuyOrAttendButton } from './buy-or-attend-button'
import { EventAttendance } from './event-attendance'
import { EventDetails, type ParticipatingStore } from './event-details'

export interface EventPageProps {
  merchantId: string
  event: EventRecord
  isWide: boolean
  /** Whether our app runs on a phone: a tap on the event's address then opens the phone's maps app. */
  isPhone?: boolean
  /** The merchant's page to which shared links lead. Without it, the event can't be shared. */
  baseUrl?: string
  /** If given, tickets are bought on the merchant's own checkout page. */
  goToCheckout?(event: EventRecord): void
}

/** The page of an event, with a button to attend it or to buy tickets. */
export class EventPage extends Component<EventPageProps> {
  private readonly attendance = new EventAttendance(this.props.merchantId, this.props.event)
  private readonly reloadIfReopened = reloadAfterReopening(this.attendance.reload)
  private store = findVenueStore(this.props.event, this.props.merchantId)
  private readonly page = createRef<HTMLDivElement>()
  private stopUpdates = () => {}

  override componentDidMount() {
    this.stopUpdates = this.attendance.keepUpToDate()
    const page = this.page.current!
    scrollToStart(page)
    recoverFocus(page.querySelector('h2'))
  }

  override componentDidUpdate() {
    this.reloadIfReopened()
  }

  override componentWillUnmount() {
    this.stopUpdates()
  }

  /** Called when the shopper selects a participating store. The event gets that store's address. */
  private readonly storeSelected = (store: ParticipatingStore) => {
    this.store = store
    this.props.event.address = store.address
  }

  private renderDescription() {
    const { description } = this.props.event
    return (
      description && (
        // biome-ignore lint/a11y: only the links in it can be pressed
        <div class="event-description" onClick={openInSystemBrowser}>
          <Markup text={fixNbspSpelling(description)} />
        </div>
      )
    )
  }

  private renderShareBar() {
    const { baseUrl, event } = this.props
    return baseUrl && <ShareBar baseUrl={baseUrl} type="event" id={event.id} />
  }

  private renderProducts() {
    const { product_ids, products_container } = this.props.event
    if (!product_ids?.length) return null
    return (
      <section class="event-products">
        <header class="pm-head">
          <h2 class="pm-primary-alt-color">Products</h2>
        </header>
        {products_container && <ContainerView container={products_container} />}
      </section>
    )
  }

  render({ merchantId, event, isWide, isPhone, goToCheckout }: EventPageProps) {
    const title = (
      <h2 class="event-title pm-primary-alt-color" tabIndex={-1}>
        {event.title}
      </h2>
    )
    const saleText = this.attendance.isSoldOut ? 'Sold out' : ticketSaleEndText(event)
    const sale = saleText && <p class="event-sale">{saleText}</p>
    const button = (
      <div class="event-button">
        <BuyOrAttendButton
          event={event}
          attendance={this.attendance}
          goToCheckout={goToCheckout && (() => goToCheckout({ ...event, merchant_id: merchantId }))}
        />
      </div>
    )
    return (
      <div ref={this.page} class={`single-event ${isWide ? 'pm-page is-wide' : ''}`}>
        {isWide ? (
          <section class="event-card">
            <a
              class="event-picture"
              href={safeUrl(event.image)}
              target="_blank"
              rel="noopener"
              aria-label="Picture of the event"
            >
              <EventPicture image={event.image} />
            </a>
            <div class="event-about">
              <header>
                {title}
                <p>{eventTime(event)}</p>
                {isOneDay(event) && <p>{eventTime(event, true)}</p>}
                {sale}
              </header>
              {button}
              {this.renderDescription()}
              {this.renderShareBar()}
            </div>
          </section>
        ) : (
          <>
            <div class="event-picture">
              <EventPicture image={event.image} />
            </div>
            <section class="event-card">
              {title}
              {sale}
              {this.renderDescription()}
              {button}
              {this.renderShareBar()}
            </section>
          </>
        )}
        {this.renderProducts()}
        <EventDetails
          event={event}
          store={this.store}
          onStoreSelected={this.storeSelected}
          isWide={isWide}
          isPhone={isPhone}
        />
      </div>
    )
  }
}

/**
 * Finds the store where the event takes place: the participating store with the event's address, or else the
 * store with the id `merchantId`, if it participates.
 */
function findVenueStore({ participating_merchants, address }: EventRecord, merchantId: string) {
  const stores = participating_merchants ?? []
  return (
    stores.find(store => address && store.address === address) ??
    stores.find(({ id }) => sameId(id, merchantId))
  )
}
