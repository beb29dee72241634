import type { LatLng } from '../../bridge/remote-functions'
import type { DeliveryArea, MerchantRecord } from '../../client/records/merchant'
import { shortMoney } from '../../tools/money'

/** The areas to which a store delivers. None if it no longer delivers, even if its record has some. */
export function deliveryAreasOf({
  delivery,
  delivery_areas,
}: MerchantRecord): readonly DeliveryArea[] {
  return (delivery && delivery_areas?.areas) || []
}

export function outlineOf({ coordinates }: DeliveryArea): LatLng[] {
  return (coordinates?.[0] ?? []).map(([lng, lat]) => ({ lat, lng }))
}

/** What a delivery to an area costs, like "$5 Delivery Fee. Free Delivery Above: $50". */
export function deliveryCostText(area: DeliveryArea): string {
  const { delivery_fee_type, base_fee = 0, delivery_fee = 0, minimum_delivery: freeFrom } = area
  if (delivery_fee_type === 'pay_per_mile')
    return `Per-mile delivery fee${base_fee > 0 ? ` with base fee of ${shortMoney(base_fee)}` : ''}`
  const fee = delivery_fee > 0 ? `${shortMoney(delivery_fee)} Delivery Fee.` : ''
  if (fee && area.force_delivery_fee) return fee
  const above = freeFrom ? ` Above: ${shortMoney(freeFrom)}` : ''
  return (fee && `${fee} `) + (freeFrom == null ? '' : `Free Delivery${above}`)
}
