import { isValid, parseISO } from 'date-fns'
import type { ClubRequestData } from '../bridge/widget-calls'
import type { ClubRecord, SubscriptionDetailsRecord } from '../client/records/club'
import { messages } from '../common/message-service'
import { ClubModel } from '../models/club-model'
import { AsyncContent } from '../pieces/async-content'
import { PlaceholderPage } from '../pieces/placeholder-page'
import { ScreenFooter } from '../pieces/screen-footer'
import { Skeleton } from '../pieces/skeleton'
import { isBackendRefusal } from '../shopper/refusal'
import { formatTime } from '../tools/format-time'
import { formatMoney } from '../tools/money'
import { safeUrl } from '../tools/safe-url'
import { Markup } from '../view/markup'
import type { ClubHost } from './club-host'
import {
  offerTypeText,
  paymentCardText,
  SubscriptionBill,
  SubscriptionFacts,
} from './subscription-facts'
import { wineClubService } from './wine-club-service'

interface SubscriptionInfoProps extends ClubRequestData {
  page: Pick<ClubHost, 'continueShopping'>
}

/**
 * A member's subscription to a club. It loads only once: for another club or another shopper, the parent has
 * to set another `key`.
 */
export function SubscriptionInfo({ page, merchantId, club }: SubscriptionInfoProps) {
  return (
    <>
      <div class="pm-content">
        <AsyncContent
          load={() => loadMembership(merchantId, club)}
          failureTitle="Your membership didn’t load"
          placeholder={
            <div class="pm-stack">
              <Skeleton picture="wide" lines={['60%', '100%', '40%']} />
            </div>
          }
        >
          {membership =>
            membership?.subscription ? (
              <div class="pm-stack">
                {membership.club && <SubscribedClub {...membership.club} />}
                <SubscriptionDetails {...membership} subscription={membership.subscription} />
              </div>
            ) : (
              <PlaceholderPage
                icon="fa-frown"
                title="Sorry!"
                subTitle="Please check again in a few hours"
              />
            )
          }
        </AsyncContent>
      </div>
      <ScreenFooter mainIcon="" mainText="Done" mainAction={() => page.continueShopping()} />
    </>
  )
}

/**
 * Loads the membership. Throws if the request fails: the shopper can then try again. If the backend refuses,
 * another try would not help, and the shopper gets the reason.
 */
async function loadMembership(merchantId: string, club: Pick<ClubRecord, 'id'>) {
  try {
    return await wineClubService().getSubscriptionInfo(merchantId, club)
  } catch (failure) {
    if (!isBackendRefusal(failure)) throw failure
    messages().failure(failure)
  }
}

function SubscribedClub({ image, name, description, display_amount }: ClubRecord) {
  return (
    <article class="subscription-club">
      {image && <img src={safeUrl(image)} alt="" />}
      <h2>{name}</h2>
      <Markup text={description} />
      <p class="subscription-price">
        <span>
          <b translate={false}>{formatMoney(display_amount)}</b>/month
        </span>
        <span class="subscription-mark">
          <i class="fa fa-check fa-small" /> Subscribed
        </span>
      </p>
    </article>
  )
}

interface SubscriptionDetailsProps {
  club?: ClubRecord
  subscription: SubscriptionDetailsRecord
}

function SubscriptionDetails({ club, subscription }: SubscriptionDetailsProps) {
  const { billing_day, created_at, offer_type, address, last_4 } = subscription
  const type = offerTypeText(offer_type)
  return (
    <section class="pm-form">
      <h2 class="pm-primary-color">Subscription Details</h2>
      <SubscriptionFacts
        facts={[
          [`Next ${type} Date:`, dateText(billing_day), true],
          ['Start Date:', dateText(created_at)],
          ['Subscription Type:', type],
          ['Address:', address],
          ['Payment Method:', paymentCardText(last_4)],
        ]}
      />
      <SubscriptionBill
        subtotal={subscription.amount}
        delivery_fee={subscription.delivery_fee}
        addons={new ClubModel(club).getActiveAddons}
        tax_amount={subscription.tax_amount}
        total_amount={subscription.total_amount}
      />
    </section>
  )
}

/**
 * Formats a date like "Feb 4, 2027". `new Date()` would read a date without a time as UTC, and shoppers in
 * America would see the day before.
 */
function dateText(date?: string | null): string {
  const day = parseISO(date ?? '')
  return isValid(day) ? formatTime(day, 'MMM d, yyyy') : ''
}
