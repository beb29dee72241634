import { orvix } from '../../../client/orvix'
import { customerService } from '../../../shopper/customer-service'
import { inBackground } from '../../../tools/in-background'

type Moment = 'received_in_app_push' | 'received_system_push' | 'received_in_app_message'

/** Tells the platform that a notification has reached its shopper. */
export function trackNotification(moment: Moment, notification: object) {
  const told = withoutDots({ ...notification, customer_id: customerService().getCustomer()?.id })
  inBackground(orvix().widgetStat.event('MobileAppWidget', moment, told as object))
}

/** Where the platform keeps them, the name of a plain value can have no dot. Records keep their names. */
function withoutDots(value: unknown): unknown {
  if (Array.isArray(value)) return value.map(withoutDots)
  if (typeof value !== 'object' || !value) return value
  return Object.fromEntries(
    Object.entries(value).map(([name, inner]) => {
      const isRecord = Object(inner) === inner
      return [isRecord ? name : name.replace('.', '_'), withoutDots(inner)]
    }),
  )
}
