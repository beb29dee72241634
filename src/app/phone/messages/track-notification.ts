import { orvix } from '../../../client/orvix'
import { customerService } from '../../../shopper/customer-service'
import { inBackground } from '../../../tools/in-background'

/** How a notification has arrived. */
type ArrivalEvent = 'received_in_app_push' | 'received_system_push' | 'received_in_app_message'

/** The texts of a notification can name the shopper, so the statistics don't get them. */
const TEXT_FIELDS = ['title', 'message', 'body', 'disclaimer']

/** Reports to the backend's statistics that a notification has arrived. */
export function trackNotification(event: ArrivalEvent, notification: object) {
  let details: unknown
  try {
    details = prepareForStatistics({
      ...notification,
      customer_id: customerService().getCustomer()?.id,
    })
  } catch (failure) {
    // For example, a push plug-in may add an object that contains itself.
    details = { error_parsing: String(failure) }
  }
  inBackground(orvix().widgetStat.event('MobileAppWidget', event, details as object))
}

/**
 * Leaves out texts, and changes names of fields as the backend's statistics expect: "first.name" becomes
 * "first_name". Only the first dot in a name is replaced. A field that contains further fields keeps its name.
 */
function prepareForStatistics(value: unknown): unknown {
  if (Array.isArray(value)) return value.map(prepareForStatistics)
  if (typeof value !== 'object' || !value) return value
  const fields = Object.entries(value).filter(([name]) => !TEXT_FIELDS.includes(name))
  return Object.fromEntries(
    fields.map(([name, inner]) => {
      const hasFields = Object(inner) === inner
      return [hasFields ? name : name.replace('.', '_'), prepareForStatistics(inner)]
    }),
  )
}
