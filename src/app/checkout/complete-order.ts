import { tracker } from '../../bridge/analytics/analytics-dispatcher'
import type { CheckoutShell, ConfirmedOrder } from './checkout-shell'
import { removeOrdered } from './remove-ordered'

/**
 * To be called once for each order that the store has: reports the sale, shows the confirmation, and
 * takes the ordered bottles out of the cart.
 */
export function completeOrder(confirmed: ConfirmedOrder, shell: CheckoutShell) {
  const { answer, lines } = confirmed
  const { order } = answer
  tracker().trackView('Confirmation', 'confirmation')
  tracker().trackEvent('Confirmation', 'success', shell.sourceURL)
  tracker().purchase(
    {
      merchantId: lines[0]?.merchant_id ?? '',
      getProductsList: () => lines.map(line => ({ ...line, name: line.name ?? '' })),
    },
    { ...order, total_amount: order.total_amount ?? '', tax_amount: order.tax_amount ?? '' },
  )
  // A merchant's page may read the cart when it is told of the sale, so the cart is emptied afterwards.
  shell.showConfirmation(confirmed)
  removeOrdered(shell.sdkCart, lines)
}
