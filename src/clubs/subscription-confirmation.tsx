import { getClubTotals } from '../models/purchase/club-prices'
import { ScreenFooter } from '../pieces/screen-footer'
import { formatMoney } from '../tools/money'
import type { ClubHost, NewSubscription } from './club-host'
import {
  offerTypeText,
  paymentCardText,
  SubscriptionBill,
  SubscriptionFacts,
} from './subscription-facts'

interface ConfirmationProps {
  page: Pick<ClubHost, 'continueShopping'>
  subscription: NewSubscription
}

/** Welcomes a new member, and shows what they have agreed to. */
export function SubscriptionConfirmation({ page, subscription }: ConfirmationProps) {
  const { club, subscription_name = '', offer_type } = subscription
  const feeTax = Number(getClubTotals(club, { order: { offer_type } }).feeAddon?.tax_amount)
  return (
    <>
      <div class="pm-content">
        <div class="confirmation-thanks pm-primary-background">
          <i class="fa fa-glass" />
          <h1>THANK YOU!</h1>
          <p>
            <b>{['For joining our', subscription_name].filter(Boolean).join(' ')}!</b>
          </p>
          <p>We've sent you an email with all the details.</p>
        </div>
        <div class="pm-stack">
          <SubscriptionFacts
            facts={[
              ['Plan Name:', club.name],
              ['Subscription Type:', offerTypeText(offer_type)],
              ['Payment Method:', paymentCardText(subscription.payment_method)],
            ]}
          />
          <SubscriptionBill
            {...subscription}
            subtotal={club.amount}
            addons={club.getActiveAddons}
            tax_amount={club.tax_amount}
          />
          {/* The checkout had this tax in its line for taxes. */}
          {feeTax > 0 && (
            <p class="pm-note">
              The {offer_type} fee includes {formatMoney(feeTax)} tax.
            </p>
          )}
        </div>
      </div>
      <ScreenFooter mainIcon="" mainText="Done" mainAction={() => page.continueShopping()} />
    </>
  )
}
