import { orvix } from '../client/orvix'
import { service } from '../tools/service'

type Fields = Record<string, unknown>

/** Tells the backend how shoppers use a page: what they saw, tapped and swiped. */
class SendPingService {
  private systemType = ''
  private baseParams: Fields = {}
  private customer?: { id?: string } | null

  /** Names the page's system and what every later event says of it. */
  init(systemType: string, baseParams: Fields) {
    this.systemType = systemType
    this.baseParams = baseParams
  }

  addCustomerData(customer?: { id?: string } | null) {
    this.customer = customer
  }

  /** What is said of the page wins over fields of the event that have the same name. */
  sendEventPing(eventType: string, params: Fields = {}) {
    const fields = { ...params, ...this.baseParams, customer_id: this.customer?.id }
    return orvix().widgetStat.event(this.systemType, eventType, fields)
  }
}

export const pings = service(() => new SendPingService())
