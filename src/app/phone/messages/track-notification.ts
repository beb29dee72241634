import { orvix } from '../../../client/orvix'
import { customerService } from '../../../shopper/customer-service'
import { inBackground } from '../../../tools/in-background'

/** How a notification has arrived. */
type ArrivalEvent = 'received_in_app_push' | 'received_system_push' | 'received_in_app_message'

/** Reports to the backend's statistics that a notification has arrived. */
export function trackNotification(event: ArrivalEvent, notification: object) {
  const details = renameForStatistics({
    ...notification,
    customer_id: customerService().getCustomer()?.id,
  })
  inBackground(orvix().widgetStat.event('MobileAppWidget', event, details as object))
}

/**
 * Changes names of fields as the backend's statistics expect: "first.name" becomes "first_name". Only the
 * first dot in a name is replaced. A field that contains further fields keeps its name.
 */
function renameForStatistics(value: unknown): unknown {
  if (Array.isArray(value)) return value.map(renameForStatistics)
  if (typeof value !== 'object' || !value) return value
  return Object.fromEntries(
    Object.entries(value).map(([name, inner]) => {
      const hasFields = Object(inner) === inner
      return [hasFields ? name : name.replace('.', '_'), renameForStatistics(inner)]
    }),
  )
}
