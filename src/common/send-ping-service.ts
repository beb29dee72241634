import { orvix } from '../client/orvix'
import { lazyService } from '../tools/lazy-service'

type Fields = Record<string, unknown>

/**
 * Sends usage statistics to the backend: what shoppers saw, tapped and swiped on a page. Each event is called
 * a ping.
 */
class SendPingService {
  /** The page that sends the events, like "StoreFrontWidget". */
  private pageName = ''
  private fixedParams: Fields = {}
  private customer?: { id?: string } | null

  /** Sets which page sends the events, and the fields that all events of this page have. */
  init(pageName: string, fixedParams: Fields) {
    this.pageName = pageName
    this.fixedParams = fixedParams
  }

  /** Sets the signed-in customer, whose id all later events have. */
  addCustomerData(customer?: { id?: string } | null) {
    this.customer = customer
  }

  /**
   * Reports an event. If a field is in `params` and in the page's `fixedParams`, the value from `fixedParams`
   * is sent.
   */
  sendEventPing(eventType: string, params: Fields = {}) {
    const fields = { ...params, ...this.fixedParams, customer_id: this.customer?.id }
    return orvix().widgetStat.event(this.pageName, eventType, fields)
  }
}

export const usageStatistics = lazyService(() => new SendPingService())
