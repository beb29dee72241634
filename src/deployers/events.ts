import { pellmoraWidget } from '../bridge/pellmora-widget'
import { stats } from '../bridge/usage-stats'
import { EventsWidget, eventRoute } from '../widgets/events-widget'
import { EventsInlineWidget } from '../widgets/inline/events-inline-widget'
import { findLinkedEvent } from '../widgets/linked-event'
import { FeaturePage } from './base/feature-page'
import { type Hook, runHook } from './base/hooks'
import { goToCheckoutPage, hasCheckoutPage } from './links/checkout-page'
import type { DeployerConfig } from './site/provider-config'
import { EventsProvider } from './site/providers'

type AnyEventsWidget = EventsWidget | EventsInlineWidget

declare module '../bridge/pellmora-widget' {
  interface PellmoraWidget {
    eventsWidget?: AnyEventsWidget
  }
}

/** A page with the store's events and their tickets. */
export class Events extends FeaturePage {
  protected readonly styleSheet = 'events'
  eventsReadyCallback?: Hook<AnyEventsWidget>
  readonly onEventsReady = this.setterOf('eventsReadyCallback')

  constructor(element: HTMLElement, config: DeployerConfig) {
    super(element, config, EventsProvider)
  }

  redirectToProduct(productId: string) {
    this.openInShop(productId)
  }

  protected show(onShown: () => void) {
    const { config } = this
    const events = this.createWidget(() => {
      this.trackEvent('events Ready')
      this.trackTiming('events')
      stats.trackLoadEvent('EventsWidget')
      onShown()
      void runHook(this.eventsReadyCallback, events)
    })
    pellmoraWidget.eventsWidget = events
    if (hasCheckoutPage(config.enableEventCheckoutRedirection)) events.canUseExternalCheckout(true)
    events.on('goToCheckout', ({ event }) =>
      goToCheckoutPage('event', event.id, this.storeIdForLink(event.merchant_id)),
    )
    events.on('openProduct', ({ id }) => this.redirectToProduct(id))
    events.on('innerHeightChanged', this.setHeight)
  }

  /** Places the events. If the page's address names one, it is shown first. */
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
    // After a reload, the address also has the shopper's last place in the widget, which the widget prefers.
    const linked = findLinkedEvent(merchant_id, this.siteStoreIds)
    const event = linked && {
      merchant_id: linked.merchantId,
      start: eventRoute(linked.id, linked.isStoreGuessed),
    }
    const events = new EventsWidget(element, { ...settings, ...event }, onReady)
    this.reserveHeight()
    return events
  }
}
