import { orvix } from '../client/orvix'
import { service } from '../tools/service'

type Fields = Record<string, unknown>

/** Reports to the backend how shoppers use a page: what they saw, tapped and swiped. */
class SendPingService {
  private systemType = ''
  private baseParams: Fields = {}
  private customer?: { id?: string } | null

  /** Sets the page's `systemType`, like "StoreFrontWidget", and the fields that all its events have. */
  init(systemType: string, baseParams: Fields) {
    this.systemType = systemType
    this.baseParams = baseParams
  }

  addCustomerData(customer?: { id?: string } | null) {
    this.customer = customer
  }

  /** Reports an event. If the page has a field with the same name, the page's value is sent. */
  sendEventPing(eventType: string, params: Fields = {}) {
    const fields = { ...params, ...this.baseParams, customer_id: this.customer?.id }
    return orvix().widgetStat.event(this.systemType, eventType, fields)
  }
}

export const pingService = service(() => new SendPingService())
