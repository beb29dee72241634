import { tracker } from '../../../bridge/analytics/analytics-dispatcher'
import { dataOrThrow } from '../../../client/data-or-throw'
import { ClubModel } from '../../../models/club-model'
import { ClubSalesApi, type MembershipSelection } from '../../../models/purchase/club-sales-api'
import { amountText, money } from '../../../tools/money'
import { sameId } from '../../../tools/same-id'
import type { CheckoutData } from '../checkout-data'
import { giftInfoToSend } from '../gift'
import { backend } from './backend'
import type { Options, Sale, SaleKind } from './sale'

export const club: SaleKind = {
  missingText: 'Wine club does not exist',
  missingError: 'No wine club with that id',
  questions: ({ offer_type }, { fulfillers, plans, cycles }) => ({
    offerType: 'Select offer type',
    ...(fulfillers && { fulfiller: 'Select Location' }),
    ...(plans && { addons: 'Choose plan' }),
    ...(offer_type !== 'pick_up' && { address: 'Choose address' }),
    phone_number: 'Add phone number',
    ...(cycles && { limited_cycles: 'Subscription period' }),
    gift_data: 'Is it a gift?',
    credit_card: 'Choose payment method',
  }),
  async find(merchantId, id) {
    const clubs = await dataOrThrow(backend.wineClubs.getWineClubs(merchantId))
    const club = clubs?.find(club => sameId(club.id, id))
    return (
      club && new ClubSale(new ClubSalesApi(backend.wineClubs, merchantId, new ClubModel(club)))
    )
  },
}

/** The sale of a membership. Reads `salesApi.club` each time, because the club may have been loaded again. */
class ClubSale implements Sale {
  constructor(readonly salesApi: ClubSalesApi) {}

  get item() {
    const { name = '', image, total_amount, cycle } = this.salesApi.club
    const price = money(total_amount) && amountText(total_amount)
    return { title: name, image, price, note: price && cycle && `/${cycle}` }
  }

  get options(): Options {
    const { club } = this.salesApi
    return {
      offerTypes: [
        'pick_up',
        ...(club.hasDelivery ? ['delivery' as const] : []),
        ...(club.hasShipping ? ['shipping' as const] : []),
      ],
      fulfillers: club.hasFulfillers ? club.fulfillers : undefined,
      plans: club.hasSelectableAddons ? club.selectableAddons : undefined,
      cycles: club.limited_cycle_enabled ? (club.limited_cycle_options ?? []) : undefined,
      cycle: club.cycle,
    }
  }

  validAnswers({ offer_type, fulfiller, addons, limited_cycles }: CheckoutData): CheckoutData {
    const { offerTypes, fulfillers = [], plans = [], cycles = [] } = this.options
    const plan = plans.find(({ id }) => id === addons?.[0]?.id) ?? plans[0]
    return {
      offer_type: offerTypes?.find(type => type === offer_type),
      fulfiller:
        fulfillers.find(({ entity_str }) => entity_str === fulfiller?.entity_str) ?? fulfillers[0],
      addons: plan && [plan],
      limited_cycles: [0, ...cycles].find(count => count === limited_cycles),
    }
  }

  get closedText() {
    const { isSubscribed, name = '' } = this.salesApi.club
    return isSubscribed ? (['You are already subscribed to ', name, ''] as const) : undefined
  }

  readonly reload = () => this.salesApi.reload()

  selection(data: CheckoutData): MembershipSelection {
    const { offer_type = 'pick_up', fulfiller, addons, address, limited_cycles } = data
    return {
      order: { offer_type },
      address_id: address?.id,
      fulfiller: fulfiller?.entity_str,
      addons: addons?.map(({ id }) => ({ id })),
      limited_cycles,
      gift_info: giftInfoToSend(data.gift_data),
    }
  }

  trackBeginCheckout() {
    tracker().beginSubscriptionCheckout(this.plan)
  }

  trackPurchase() {
    tracker().subscriptionSuccess(this.plan)
  }

  /** The data that analytics need about a subscription. */
  private get plan() {
    const { id, name = '', total_amount = 0 } = this.salesApi.club
    return { id, plan_name: name, total_amount }
  }
}
