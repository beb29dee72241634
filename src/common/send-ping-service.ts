import { orvix } from '../client/orvix'
import { service } from '../tools/service'

type Fields = Record<string, unknown>

/** Reports to the backend how shoppers use a page: what they saw, tapped and swiped. */
class SendPingService {
  private systemType = ''
  private baseParams: Fields = {}
  private customer?: { id?: string } | null

  /** Sets the name of the page's system, and the fields that all events of the page have. */
  init(systemType: string, baseParams: Fields) {
    this.systemType = systemType
    this.baseParams = baseParams
  }

  addCustomerData(customer?: { id?: string } | null) {
    this.customer = customer
  }

  /** If a field of the event has the same name as a field of the page, the page's is sent. */
  sendEventPing(eventType: string, params: Fields = {}) {
    const fields = { ...params, ...this.baseParams, customer_id: this.customer?.id }
    return orvix().widgetStat.event(this.systemType, eventType, fields)
  }
}

export const pings = service(() => new SendPingService())
