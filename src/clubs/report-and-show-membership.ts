import { tracker } from '../bridge/analytics/analytics-dispatcher'
import type { MerchantRecord } from '../client/records/merchant'
import type { ClubModel } from '../models/club-model'
import { getClubTotals } from '../models/purchase/club-prices'
import type { MembershipSelection } from '../models/purchase/club-purchase-api'
import { reportedUrl } from '../tools/reported-url'
import type { ClubHost } from './club-host'
import { wineClubService } from './wine-club-service'

/** Reports a new membership to analytics and to the merchant's page, and shows its confirmation. */
export function reportAndShowMembership(
  page: ClubHost,
  club: ClubModel,
  selection: MembershipSelection,
  merchant: MerchantRecord,
) {
  const { offer_type } = selection.order
  const customer = page.customerService.getCustomer() ?? {}
  const { feeAddon, total: total_amount } = getClubTotals(club, selection)
  const fee = Number(feeAddon?.total_amount) || 0
  const fees = {
    delivery_fee: offer_type === 'delivery' ? fee : 0,
    shipping_fee: offer_type === 'shipping' ? fee : 0,
  }
  const subscription_name = wineClubService().getSubscriptionName(merchant)
  const plan_name = club.name ?? ''
  tracker().trackView('Subscription confirmation', 'confirmation')
  tracker().trackEvent('Subscription confirmation', 'success', reportedUrl(page.sourceURL))
  tracker().subscriptionSuccess({ plan_name, total_amount })
  page.showNewMembership(
    {
      customer: { id: customer.id },
      subscription_name,
      club,
      payment_method: wineClubService().getPaymentMethod(customer)?.last_4,
      offer_type,
      ...fees,
      total_amount,
    },
    {
      subscription_name,
      plan_name,
      plan_description: club.description,
      offer_type,
      ...fees,
      total_amount,
    },
  )
}
