import type { InitializationParams } from '../../bridge/initialization-params'
import { addUrlToHistory } from '../../bridge/opened-item'
import { getCurrentURL, getQueryStringParam } from '../../bridge/page/page-address'
import { createElement } from '../../bridge/page/page-element'
import type { EventRecord } from '../../client/records/event'
import { decoded } from '../../tools/decoded'
import { EventsWidget } from '../events-widget'
import { ElementWidget, listen } from './element-widget'

type EventsInlineParams = InitializationParams<'Events'> & { merchant_id: string }

/** A store's events as a part of the merchant's page. Each opens in a frame in place of the list. */
export class EventsInlineWidget extends ElementWidget<'Events'> {
  readonly innerElementWrapper = createElement('div', 'pellmora-inline-events-single-event-wrapper')
  readonly singleEventWidget: EventsWidget
  override readonly customElement: HTMLElement

  constructor(element: string | Element, params: EventsInlineParams, onReady?: () => void) {
    super('Events', element, params, onReady)
    const { innerElementWrapper: wrapper } = this
    const { merchant_id: merchantId, associated_merchants: associatedMerchants } = params
    this.element?.append(wrapper)
    this.singleEventWidget = new EventsWidget(wrapper, {
      ...params,
      disable_location_hash_sync: true,
      enable_dynamic_height: true,
    })
    this.registerMessages(['goToCheckout', 'openProduct', 'innerHeightChanged'])
    this.singleEventWidget.on('goToCheckout', order => this.answer('goToCheckout', order))
    this.singleEventWidget.on('openProduct', product => this.answer('openProduct', product))
    this.singleEventWidget.on('innerHeightChanged', height => {
      wrapper.style.height = `${height}px`
    })
    this.customElement = this.place('pm-events', { merchantId, associatedMerchants })
    listen(this.customElement, 'notifyEventClick', ({ id }: EventRecord) =>
      this.showEvent(merchantId, id),
    )
    this.showEventsWidget()
    addEventListener('popstate', ({ state }) => {
      const { pm_event_id, pm_merchant_id = merchantId } = Object(state)
      // A link's own event has no state.
      const id = pm_event_id ?? decoded(getQueryStringParam('event-id', getCurrentURL()) ?? '')
      if (id) this.showEvent(pm_merchant_id, id, true)
      else this.showEventsWidget()
    })
  }

  canUseExternalCheckout(isAllowed: boolean) {
    return this.singleEventWidget.canUseExternalCheckout(isAllowed)
  }

  /** A new step in the page's history, unless `keepUrl`: the address leads there already. */
  showEvent(merchantId: string, eventId: string, keepUrl?: boolean, noScroll?: boolean) {
    this.singleEventWidget.showEvent(merchantId, eventId)
    if (!keepUrl) addUrlToHistory('Event', merchantId, 'event_id', eventId)
    this.showSingleEventWidget(noScroll)
  }

  showSingleEventWidget(noScroll?: boolean) {
    this.change(true)
    if (!noScroll) this.innerElementWrapper.scrollIntoView()
  }

  showEventsWidget() {
    this.change(false)
  }

  private change(isSingle: boolean) {
    this.innerElementWrapper.style.display = isSingle ? 'block' : 'none'
    this.customElement.style.display = isSingle ? 'none' : ''
  }
}
