import { getCurrentURL, getQueryStringParam } from '../bridge/page/page-address'
import { pellmoraWidget } from '../bridge/pellmora-widget'
import { stats } from '../bridge/usage-stats'
import { decoded } from '../tools/decoded'
import { EventsWidget } from '../widgets/events-widget'
import { goToCheckoutPage, hasCheckoutPage } from './checkout-page'
import { FeaturePage } from './feature-page'
import { type Hook, runHook } from './hooks'
import type { DeployerConfig } from './provider-config'
import { EventsProvider } from './providers'

declare module '../bridge/pellmora-widget' {
  interface PellmoraWidget {
    eventsWidget?: EventsWidget
  }
}

/** What the store has planned, and the tickets for it. */
export class Events extends FeaturePage {
  eventsReadyCallback?: Hook<EventsWidget>
  readonly onEventsReady = this.setterOf('eventsReadyCallback')

  constructor(element: HTMLElement, config: DeployerConfig) {
    super(element, config, EventsProvider)
  }

  redirectToProduct(productId: string) {
    this.openInShop(productId)
  }

  protected show(onShown: () => void) {
    const { config, element } = this
    const linked = getQueryStringParam('event-id', getCurrentURL())
    const events = new EventsWidget(
      element,
      {
        merchant_id: this.getMerchantId(),
        // Where she has gone on since then, the address has that place, which counts.
        start: linked && `/event/${encodeURIComponent(decoded(linked))}`,
        enable_dynamic_height: config.enableDynamicHeight,
        associated_merchants: config.merchantConfigs,
        store_front_url: location.origin + location.pathname,
      },
      () => {
        this.trackEvent('events Ready')
        this.trackTiming('events')
        stats.trackLoadEvent('EventsWidget')
        onShown()
        void runHook(this.eventsReadyCallback, events)
      },
    )
    pellmoraWidget.eventsWidget = events
    if (hasCheckoutPage(config.enableEventCheckoutRedirection)) events.canUseExternalCheckout(true)
    events.on('goToCheckout', ({ event }) => goToCheckoutPage('event', event.id))
    events.on('openProduct', ({ id }) => this.redirectToProduct(id))
    events.on('innerHeightChanged', this.grow)
  }
}
