import { orvix } from '../../../client/orvix'
import { customerService } from '../../../shopper/customer-service'
import { inBackground } from '../../../tools/in-background'

type ArrivalEvent = 'received_in_app_push' | 'received_system_push' | 'received_in_app_message'

/** Reports to the backend's statistics that a notification has arrived. */
export function trackNotification(moment: ArrivalEvent, notification: object) {
  const details = withoutDotsInNames({
    ...notification,
    customer_id: customerService().getCustomer()?.id,
  })
  inBackground(orvix().widgetStat.event('MobileAppWidget', moment, details as object))
}

/** The statistics don't accept a dot in the name of a plain value. Names of records keep their dots. */
function withoutDotsInNames(value: unknown): unknown {
  if (Array.isArray(value)) return value.map(withoutDotsInNames)
  if (typeof value !== 'object' || !value) return value
  return Object.fromEntries(
    Object.entries(value).map(([name, inner]) => {
      const isRecord = Object(inner) === inner
      return [isRecord ? name : name.replace('.', '_'), withoutDotsInNames(inner)]
    }),
  )
}
