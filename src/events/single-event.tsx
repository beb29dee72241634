import { Component } from 'preact'
import { isNotFound } from '../client/api-result'
import { dataOrThrow } from '../client/data-or-throw'
import { failureText } from '../client/failure-text'
import { orvix } from '../client/orvix'
import type { EventRecord } from '../client/records/event'
import { NotLoaded } from '../pieces/not-loaded'
import { PlaceholderPage } from '../pieces/placeholder-page'
import { Skeleton } from '../pieces/skeleton'
import { storeUrlWithParams } from '../tools/store-page-url'
import { redraw } from '../view/redraw'
import { EventPage, type EventPageProps } from './event-page'
import { findTicketSeller } from './find-ticket-seller'

interface SingleEventProps extends Pick<EventPageProps, 'isPhone' | 'baseUrl' | 'goToCheckout'> {
  merchantId: string
  /** Ids of all stores, if the site or app has several. */
  siteStoreIds?: readonly string[]
  /**
   * Whether `merchantId` is only a guess, because a link names no store. The event may then belong to another
   * store of the site.
   */
  isStoreGuessed?: boolean
  eventId: string
}

/** From this window width on, in px, the event's picture is beside its text. */
const MIN_WIDE_WIDTH = 850

/** Loads an event, and shows its page. */
export class SingleEvent extends Component<SingleEventProps> {
  private event?: EventRecord
  private isMissing = false
  /** Why the event didn't load, as a text for the shopper. */
  private failure?: string

  override componentDidMount() {
    addEventListener('resize', redraw)
    void this.load()
  }

  override componentWillUnmount() {
    removeEventListener('resize', redraw)
  }

  private readonly load = async () => {
    const { merchantId, eventId } = this.props
    this.failure = undefined
    try {
      const answer = await dataOrThrow(orvix().merchants.getEvent(merchantId, eventId))
      this.event = answer?.event
      this.isMissing = !this.event
    } catch (failure) {
      if (isNotFound(Object(failure))) this.isMissing = true
      else this.failure = failureText(failure)
    }
  }

  private renderEvent(event: EventRecord, props: SingleEventProps, isWide: boolean) {
    const { siteStoreIds = [], isStoreGuessed, merchantId, baseUrl } = props
    const storeId = isStoreGuessed ? findTicketSeller(event, siteStoreIds, merchantId) : merchantId
    // On a site with several stores, the link for sharing the event names the store that sells the tickets.
    const sharedUrl =
      siteStoreIds.length > 1 ? storeUrlWithParams(baseUrl, { 'merchant-id': storeId }) : baseUrl
    return (
      <EventPage
        {...props}
        merchantId={storeId}
        event={event}
        baseUrl={sharedUrl}
        isWide={isWide}
      />
    )
  }

  render(props: SingleEventProps) {
    const { event, isMissing, failure } = this
    const isWide = innerWidth >= MIN_WIDE_WIDTH
    if (event) return this.renderEvent(event, props, isWide)
    if (failure)
      return <NotLoaded title="This event didn’t load" reason={failure} onRetry={this.load} />
    if (isMissing)
      return (
        <PlaceholderPage icon="fa-calendar" title="No Event" subTitle="Please check back later." />
      )
    return (
      <div class={`pm-page event-on-its-way ${isWide ? 'is-wide' : ''}`}>
        <Skeleton picture lines={['60%', '40%', '100%', '85%']} />
      </div>
    )
  }
}
