/*
 * Lets the checkout sell memberships of wine clubs. `findItem` wraps the club in a `ClubToJoin`,
 * whose options decide which questions the checkout asks and which answers are valid.
 * `toSelection` then turns the answers into the data for the purchase API. The club's record lives
 * in that API alone, so the summary, options and analytics follow a reload.
 */
import { tracker } from '../../../bridge/analytics/analytics-dispatcher'
import { dataOrThrow } from '../../../client/data-or-throw'
import { ClubModel } from '../../../models/club-model'
import {
  ClubPurchaseApi,
  type MembershipSelection,
} from '../../../models/purchase/club-purchase-api'
import { formatMoney, toBackendAmount } from '../../../tools/money'
import { sameId } from '../../../tools/same-id'
import type { CheckoutAnswers } from '../checkout-answers'
import { giftInfoToSend } from '../gift'
import { backend } from './backend'
import type { CheckoutVariant, ItemForSale, ItemOptions } from './item-for-sale'

export const clubCheckout: CheckoutVariant = {
  notFoundText: 'Wine club does not exist',
  notFoundAnalyticsText: 'No wine club with that id',
  // The order of the keys is the order of the steps. A club without fulfillers, plans or lengths
  // asks for offerType, phone_number, gift_data and credit_card on pick-up. The address is also
  // asked for while no offer type is chosen.
  getStepQuestions: ({ offer_type }, { fulfillers, plans, membershipLengths }) => ({
    offerType: 'Select offer type',
    ...(fulfillers && { fulfiller: 'Select Location' }),
    ...(plans && { addons: 'Choose plan' }),
    ...(offer_type !== 'pick_up' && { address: 'Choose address' }),
    phone_number: 'Add phone number',
    ...(membershipLengths && { limited_cycles: 'Subscription period' }),
    gift_data: 'Is it a gift?',
    credit_card: 'Choose payment method',
  }),
  async findItem(merchantId, id) {
    const clubs = await dataOrThrow(backend.wineClubs.getWineClubs(merchantId))
    const club = clubs?.find(club => sameId(club.id, id))
    return (
      club &&
      new ClubToJoin(new ClubPurchaseApi(backend.wineClubs, merchantId, new ClubModel(club)))
    )
  },
}

/** Each method reads `purchaseApi.club` again, because this record changes when the club loads again. */
class ClubToJoin implements ItemForSale {
  constructor(readonly purchaseApi: ClubPurchaseApi) {}

  get summary() {
    const { name = '', image, total_amount, cycle } = this.purchaseApi.club
    // `formatMoney` only decides here whether there is a price to show. Without one, the note with
    // the cycle is dropped too.
    const price = formatMoney(total_amount) && toBackendAmount(total_amount)
    return { title: name, image, price, note: price && cycle && `/${cycle}` }
  }

  /**
   * An undefined list removes its step from the questions, but an empty one doesn't, because an
   * empty array is truthy.
   */
  get options(): ItemOptions {
    const { club } = this.purchaseApi
    return {
      offerTypes: [
        'pick_up',
        ...(club.hasDelivery ? ['delivery' as const] : []),
        ...(club.hasShipping ? ['shipping' as const] : []),
      ],
      fulfillers: club.hasFulfillers ? club.fulfillers : undefined,
      plans: club.hasSelectableAddons ? club.selectableAddons : undefined,
      membershipLengths: club.limited_cycle_enabled
        ? (club.limited_cycle_options ?? [])
        : undefined,
      cycleUnit: club.cycle,
    }
  }

  getValidAnswers({
    offer_type,
    fulfiller,
    addons,
    limited_cycles,
  }: CheckoutAnswers): CheckoutAnswers {
    // Plan and fulfiller fall back to the first in their list, while offer type and length become
    // undefined if they aren't offered. With the lengths 6 and 12, an answer of 6 stays and 3 is
    // dropped. 0 is accepted for each club.
    const { offerTypes, fulfillers = [], plans = [], membershipLengths = [] } = this.options
    const plan = plans.find(({ id }) => id === addons?.[0]?.id) ?? plans[0]
    return {
      offer_type: offerTypes?.find(type => type === offer_type),
      fulfiller:
        fulfillers.find(({ entity_str }) => entity_str === fulfiller?.entity_str) ?? fulfillers[0],
      addons: plan && [plan],
      limited_cycles: [0, ...membershipLengths].find(count => count === limited_cycles),
    }
  }

  get whyUnavailable() {
    const { isSubscribed, name = '' } = this.purchaseApi.club
    return isSubscribed ? (['You are already subscribed to ', name, ''] as const) : undefined
  }

  /**
   * An arrow function, so that it keeps its `this` when it is passed on as a callback.
   */
  readonly reload = () => this.purchaseApi.reload()

  toSelection(answers: CheckoutAnswers): MembershipSelection {
    // `getValidAnswers` gives no default for the offer type, so a missing one becomes pick-up only
    // here. Of the address, fulfiller and plans, just the identifiers are sent.
    const { offer_type = 'pick_up', fulfiller, addons, address, limited_cycles } = answers
    return {
      order: { offer_type },
      address_id: address?.id,
      fulfiller: fulfiller?.entity_str,
      addons: addons?.map(({ id }) => ({ id })),
      limited_cycles,
      gift_info: giftInfoToSend(answers.gift_data),
    }
  }

  trackBeginCheckout() {
    tracker().beginSubscriptionCheckout(this.analyticsData)
  }

  trackPurchase() {
    tracker().subscriptionSuccess(this.analyticsData)
  }

  private get analyticsData() {
    const { id, name = '', total_amount = 0 } = this.purchaseApi.club
    return { id, plan_name: name, total_amount }
  }
}
