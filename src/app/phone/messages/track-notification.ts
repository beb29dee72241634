import { orvix } from '../../../client/orvix'
import { customerService } from '../../../shopper/customer-service'
import { inBackground } from '../../../tools/in-background'

/** How a notification has arrived. */
type ArrivalEvent = 'received_in_app_push' | 'received_system_push' | 'received_in_app_message'

/** Reports to the backend's statistics that a notification has arrived. */
export function trackNotification(event: ArrivalEvent, notification: object) {
  const details = withoutDotsInNames({
    ...notification,
    customer_id: customerService().getCustomer()?.id,
  })
  inBackground(orvix().widgetStat.event('MobileAppWidget', event, details as object))
}

/**
 * Replaces a dot in a field's name by "_", because the statistics don't accept dots. Fields that contain
 * further fields keep their names.
 */
function withoutDotsInNames(value: unknown): unknown {
  if (Array.isArray(value)) return value.map(withoutDotsInNames)
  if (typeof value !== 'object' || !value) return value
  return Object.fromEntries(
    Object.entries(value).map(([name, inner]) => {
      const hasFields = Object(inner) === inner
      return [hasFields ? name : name.replace('.', '_'), withoutDotsInNames(inner)]
    }),
  )
}
