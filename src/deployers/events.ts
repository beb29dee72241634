/*
 * Builds the widget with a store's events inside the merchant's element and connects it to the
 * page. The configuration decides between the inline widget and `EventsWidget`, and only the
 * latter gets its start screen through its settings and has height reserved for it. Whichever one
 * is created is published on `pellmoraWidget`, then gets the same handlers for checkout, products
 * and height. The merchant's callback runs last, once the widget has reported that it is ready.
 */
import { pellmoraWidget } from '../bridge/pellmora-widget'
import { stats } from '../bridge/usage-stats'
import { EventsWidget, eventRouteEnd } from '../widgets/events-widget'
import { EventsInlineWidget } from '../widgets/inline/events-inline-widget'
import { findLinkedEvent } from '../widgets/linked-event'
import { FeatureDeployer } from './base/feature-deployer'
import { type MerchantCallback, runMerchantCallback } from './base/merchant-callback'
import { goToCheckoutPage, hasCheckoutPage } from './links/checkout-page'
import type { DeployerConfig } from './site/provider-config'
import { EventsProvider } from './site/providers'

type AnyEventsWidget = EventsWidget | EventsInlineWidget

declare module '../bridge/pellmora-widget' {
  interface SdkGlobal {
    eventsWidget?: AnyEventsWidget
  }
}

/** Places the store's events and their tickets on a merchant's page. */
export class Events extends FeatureDeployer {
  protected readonly styleSheet = 'events'
  /**
   * Read at the moment when the widget is ready, so a callback that is set after the widget was
   * placed, but before that moment, still runs.
   */
  eventsReadyCallback?: MerchantCallback<AnyEventsWidget>
  readonly onEventsReady = this.setterOf('eventsReadyCallback')

  constructor(element: HTMLElement, config: DeployerConfig) {
    super(element, config, EventsProvider)
  }

  redirectToProduct(productId: string) {
    this.openInShop(productId)
  }

  protected placeWidget(onShown: () => void) {
    const { config } = this
    // The function passed here uses `events`, which has no value until `createWidget` returns. The
    // widget must therefore call it later, and not from within its constructor.
    const events = this.createWidget(() => {
      this.trackReady('events')
      stats.trackLoadEvent('EventsWidget')
      onShown()
      void runMerchantCallback(this.eventsReadyCallback, events)
    })
    pellmoraWidget.eventsWidget = events
    if (hasCheckoutPage(config.enableEventCheckoutRedirection)) events.canUseExternalCheckout(true)
    // The event's own store goes into the link, not simply the page's store. Event 12 leads to
    // `/checkout/?event-id=12`, followed by `&merchant-id=…` if `storeIdForLink` returns an id.
    events.on('goToCheckout', ({ event }) =>
      goToCheckoutPage('event', event.id, this.storeIdForLink(event.merchant_id)),
    )
    events.on('openProduct', ({ id }) => this.redirectToProduct(id))
    events.on('innerHeightChanged', this.setHeight)
  }

  /** Creates the widget with the events. If the page's address names an event, this event is shown first. */
  private createWidget(onReady: () => void): AnyEventsWidget {
    const { config, element } = this
    const merchant_id = this.getMerchantId()
    const settings = {
      merchant_id,
      enable_dynamic_height: config.enableDynamicHeight,
      associated_merchants: config.merchantConfigs,
      store_front_url: location.origin + location.pathname,
    }
    if (this.initConfig?.enableInlineEvents) {
      const events = new EventsInlineWidget(element, settings, onReady)
      events.showLinkedEvent(true)
      return events
    }
    // Without a linked event, `event` holds nothing to spread, and the settings below stay as they
    // are.
    const linked = findLinkedEvent(merchant_id, this.siteStoreIds)
    const event = linked && {
      merchant_id: linked.merchantId,
      // The first screen. After a reload, the widget shows the shopper's last screen instead.
      start: eventRouteEnd(linked.id, linked.isStoreGuessed),
    }
    // `event` is spread last, so the linked event's `merchant_id` replaces the page's own: the
    // event can belong to another of the site's stores.
    const events = new EventsWidget(element, { ...settings, ...event }, onReady)
    this.reserveHeight(this.element)
    return events
  }
}
