import type { EventRecord } from '../client/records/event'
import type { ProductRecord } from '../client/records/product'
import { actionsService } from '../common/actions-service'
import { BaseWidgetController } from '../common/base-widget-controller'
import { closeOnEscape } from '../common/close-on-escape'
import { hideUntilShopperIsKnown } from '../common/hide-until-shopper-is-known'
import { PageLayout } from '../common/page-layout'
import { showMessage } from '../common/show-message'
import { customerStore } from '../models/customer-store'
import { storeIds } from '../models/store-ids'
import { dismissLayersOfScreen, isPageCovered } from '../pieces/layer'
import { CartAnnouncer } from '../store-front/cart-announcer'
import { showCartErrors } from '../store-front/show-cart-errors'
import { inBackground } from '../tools/in-background'
import { Outlet } from '../view/outlet'
import { Router } from '../view/router'
import { Events } from './events'
import { SingleEvent } from './single-event'

interface EventScreens {
  widget: { merchant_id: string }
  /** The list of events. `filter_params` is the shopper's filter, which stays in the page's URL. */
  'widget.events': { event_type?: string; filter_params?: object }
  /**
   * The page of an event. `find_store` is set if the link to the event names no store. The page then finds out
   * which store of the site sells the tickets.
   */
  'widget.event': { event_id: string; find_store?: string }
}

/** The page with a store's events, for merchants' sites. */
export class EventsWidgetController extends BaseWidgetController<'Events'> {
  override readonly router = new Router<EventScreens>(
    {
      widget: { url: '/widget/:merchant_id' },
      'widget.events': {
        url: '/events?event_type&filter_params:json',
        view: ({ merchant_id }) => (
          <Events
            merchantId={merchant_id}
            associatedMerchants={this.getWidgetParam('associated_merchants')}
            onEventClick={this.eventClicked}
            onFilterChange={filter_params => this.router.updateParams({ filter_params })}
          />
        ),
      },
      'widget.event': {
        url: '/event/:event_id?find_store',
        keepWhenLeft: false,
        view: ({ merchant_id, event_id, find_store }) =>
          // If the link names no store, the page looks for the event's store among the site's stores. These are
          // in the settings, which have to arrive first.
          (!find_store || this.baseWidgetInitialized) && (
            <SingleEvent
              merchantId={merchant_id}
              siteStoreIds={storeIds(this.getWidgetParam('associated_merchants'))}
              isStoreGuessed={Boolean(find_store)}
              eventId={event_id}
              baseUrl={this.getWidgetParam('store_front_url')}
              goToCheckout={this.canUseExternalCheckout ? this.goToCheckout : undefined}
            />
          ),
      },
    },
    // Keeps the list while an event is open, so that the shopper finds it unchanged.
    { maxHiddenScreens: 1 },
  )

  /** Whether the merchant's page has its own checkout for tickets. */
  canUseExternalCheckout = false

  override start() {
    super.start()
    closeOnEscape(() => this.getWidgetParam('show_header') && this.close())
    // The checkout shows the shopper's card.
    hideUntilShopperIsKnown(() => isPageCovered() && Boolean(customerStore().getCustomer()))
    this.registerCall('canUseExternalCheckout', async isAllowed => {
      this.canUseExternalCheckout = isAllowed
    })
    this.registerCall('turnedTo', id => this.waitForEventPage(id))
    actionsService().registerActions({
      openProduct: product => this.openProduct(product),
      showMessage,
    })
    showCartErrors()
    // Leaving an event closes its checkout.
    this.router.onStateChange((_, from) => from && dismissLayersOfScreen())
    this.notifyReady()
  }

  /** `merchant_id` is the store that sells the event's tickets, which isn't always the store of this page. */
  private readonly eventClicked = ({ id, merchant_id }: EventRecord) => {
    inBackground(this.router.go('widget.event', { event_id: id, merchant_id }))
  }

  /** Resolves once the page shows this event. */
  private waitForEventPage(eventId: string) {
    return new Promise<void>(resolve => {
      const check = () => {
        if (this.router.current?.params.event_id === eventId) resolve()
      }
      this.router.onStateChange(check)
      check()
    })
  }

  private readonly goToCheckout = (event: EventRecord) => {
    inBackground(this.makeCall('goToCheckout', { event }))
  }

  openProduct(product: ProductRecord) {
    return this.makeCall('openProduct', product)
  }

  close() {
    inBackground(this.makeCall('closeUs'))
  }

  /** For the back button of an event's page: opens the list with its last filter. */
  get goBackFunc() {
    const { current, historyEntries } = this.router
    if (current?.name !== 'widget.event') return undefined
    const list = historyEntries.filter(({ name }) => name === 'widget.events').pop()
    const { merchant_id, filter_params } = (list?.params ?? {}) as EventScreens['widget'] &
      EventScreens['widget.events']
    return () => inBackground(this.router.returnTo('widget.events', { merchant_id, filter_params }))
  }

  override view() {
    const { merchant_id } = (this.router.current?.params ?? {}) as Partial<EventScreens['widget']>
    return (
      <PageLayout controller={this} merchantId={merchant_id} onGoBack={this.goBackFunc}>
        <Outlet router={this.router} />
        <CartAnnouncer />
      </PageLayout>
    )
  }
}
