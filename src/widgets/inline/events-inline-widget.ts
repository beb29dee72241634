import type { InitializationParams } from '../../bridge/initialization-params'
import { addUrlToHistory } from '../../bridge/opened-item'
import { onStep } from '../../bridge/page/on-step'
import { createElement } from '../../bridge/page/page-element'
import { restoreWhenReplaced } from '../../bridge/page/restore-when-replaced'
import type { EventRecord } from '../../client/records/event'
import { storeIds } from '../../models/store-ids'
import { EventsWidget } from '../events-widget'
import { findLinkedEvent } from '../linked-event'
import { CustomElementWidget, listenToElement } from './custom-element-widget'

type EventsInlineParams = InitializationParams<'Events'> & { merchant_id: string }

/** A store's events as a list in the merchant's page. Each event opens in a frame in place of the list. */
export class EventsInlineWidget extends CustomElementWidget<'Events'> {
  /** The element around the frame that shows a single event. */
  readonly innerElementWrapper = createElement('div', 'pellmora-inline-events-single-event-wrapper')
  readonly singleEventWidget: EventsWidget
  /** The list of events. */
  override readonly customElement: HTMLElement
  private readonly merchantId: string
  private readonly siteStoreIds: readonly string[]

  constructor(element: string | Element, params: EventsInlineParams, onReady?: () => void) {
    super('Events', element, params, onReady)
    const { innerElementWrapper: wrapper } = this
    const { merchant_id: merchantId, associated_merchants: associatedMerchants } = params
    this.merchantId = merchantId
    this.element?.append(wrapper)
    restoreWhenReplaced(wrapper)
    this.singleEventWidget = new EventsWidget(wrapper, {
      ...params,
      disable_location_hash_sync: true,
      enable_dynamic_height: true,
    })
    this.registerMessages(['goToCheckout', 'openProduct', 'innerHeightChanged'])
    this.singleEventWidget.on('goToCheckout', order => this.runCallback('goToCheckout', order))
    this.singleEventWidget.on('openProduct', product => this.runCallback('openProduct', product))
    this.singleEventWidget.on('innerHeightChanged', height => {
      wrapper.style.height = `${height}px`
    })
    this.siteStoreIds = storeIds(associatedMerchants)
    this.customElement = this.addElement('pm-events', { merchantId, associatedMerchants })
    // The list may have events of the site's other stores: `merchant_id` is the store that sells the tickets.
    listenToElement(this.customElement, 'notifyEventClick', ({ id, merchant_id }: EventRecord) =>
      this.showEvent(merchant_id ?? merchantId, id),
    )
    this.showEventsWidget()
    onStep(({ state }) => {
      const { pm_event_id, pm_merchant_id = merchantId } = Object(state)
      if (pm_event_id) this.showEvent(pm_merchant_id, pm_event_id, true)
      // If the shopper came by a link to an event, only the page's URL names the event.
      else if (!this.showLinkedEvent()) this.showEventsWidget()
    })
  }

  /** Shows the event that the page's URL names. Returns false if the URL names no event. */
  showLinkedEvent(noScroll?: boolean): boolean {
    const linked = findLinkedEvent(this.merchantId, this.siteStoreIds)
    if (!linked) return false
    this.singleEventWidget.showEvent(linked.merchantId, linked.id, linked.isStoreGuessed)
    this.showSingleEventWidget(noScroll)
    return true
  }

  /** Not a question: with `true`, the merchant's page sells the tickets, and our widget shows no checkout. */
  canUseExternalCheckout(isAllowed: boolean) {
    return this.singleEventWidget.canUseExternalCheckout(isAllowed)
  }

  /**
   * Shows an event, and adds it to the page's URL and the browser's history. With `keepUrl`, the URL already
   * names the event, and stays as it is.
   */
  showEvent(merchantId: string, eventId: string, keepUrl?: boolean, noScroll?: boolean) {
    this.singleEventWidget.showEvent(merchantId, eventId)
    const hasSeveralStores = this.siteStoreIds.length > 1
    if (!keepUrl) addUrlToHistory(merchantId, 'event_id', eventId, hasSeveralStores)
    this.showSingleEventWidget(noScroll)
  }

  showSingleEventWidget(noScroll?: boolean) {
    this.toggleEvent(true)
    if (!noScroll) this.innerElementWrapper.scrollIntoView()
  }

  /** Shows the list of events instead of a single event. */
  showEventsWidget() {
    this.toggleEvent(false)
  }

  private toggleEvent(isShown: boolean) {
    this.innerElementWrapper.style.display = isShown ? 'block' : 'none'
    this.customElement.style.display = isShown ? 'none' : ''
  }
}
