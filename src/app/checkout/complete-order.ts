import { tracker } from '../../bridge/analytics/analytics-dispatcher'
import { reportedUrl } from '../../tools/reported-url'
import type { CheckoutFlow, ConfirmedOrder } from './checkout-flow'
import { removeOrdered } from './remove-ordered'

/**
 * Reports the sale, shows the confirmation, and takes the ordered bottles out of the cart. To be called once
 * for each order that the store has received.
 */
export function completeOrder(confirmed: ConfirmedOrder, flow: CheckoutFlow) {
  const { backendAnswer, lines } = confirmed
  const { order } = backendAnswer
  tracker().trackView('Confirmation', 'confirmation')
  tracker().trackEvent('Confirmation', 'success', reportedUrl(flow.sourceURL))
  tracker().purchase(
    {
      merchantId: lines[0]?.merchant_id ?? '',
      getProductsList: () => lines.map(line => ({ ...line, name: line.name ?? '' })),
    },
    { ...order, total_amount: order.total_amount ?? '', tax_amount: order.tax_amount ?? '' },
  )
  // This call tells the merchant's page of the sale. That page may then read the cart, so the bottles leave
  // the cart only afterwards.
  flow.showAndAnnounceOrder(confirmed)
  removeOrdered(flow.sdkCart, lines)
}
