import { tracker } from '../../bridge/analytics/analytics-dispatcher'
import type { CheckoutShell, ConfirmedOrder } from './checkout-shell'
import { removeOrdered } from './remove-ordered'

/** The store has it: analytics, the shopper, her page and the cart hear of it, each once. */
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
  // Whoever counts sales hears of this one before the cart is empty.
  shell.showConfirmation(confirmed)
  removeOrdered(shell.sdkCart, lines)
}
