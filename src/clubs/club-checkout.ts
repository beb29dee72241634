import type { ClubRequestData } from '../bridge/widget-calls'
import { dataOrThrow } from '../client/data-or-throw'
import { failureText } from '../client/failure-text'
import type { MerchantRecord } from '../client/records/merchant'
import type { OfferType } from '../client/records/search'
import { messages } from '../common/message-service'
import { chooseDefaultCard } from '../models/card-texts'
import { ClubModel } from '../models/club-model'
import { type ClubOrder, ClubSeller, type ClubWish } from '../models/purchase/club-seller'
import { Purchase } from '../models/purchase/purchase'
import { offerTypesOf } from '../shopper/checkout/offer-types'
import type { PaymentAnswers } from '../shopper/checkout/payment-answers'
import { sameId } from '../tools/same-id'
import type { ClubHost } from './club-host'
import { completeMembership } from './complete-membership'
import { subscriptionBill } from './subscription-bill'
import { wineClubService } from './wine-club-service'

const CLOSED = 'This club takes no new members.'
const NOT_SAVED =
  'Your last change has not been saved. Please look at it again before you join the club.'

/** One visit to a club's checkout, without its screen. */
export class ClubCheckout {
  offerTypes: OfferType[] = []
  currentOfferType?: OfferType
  /** Why there is nothing to join. */
  failure = ''
  /** From the first try on, the screen marks what is missing. */
  formSubmitted = false
  private merchant?: MerchantRecord
  private isChecking = false
  private isOver = false
  private purchase?: Purchase<ClubWish, ClubOrder>
  private readonly counter: ClubSeller

  constructor(
    private readonly host: ClubHost,
    private readonly asked: ClubRequestData,
  ) {
    const { merchantId, club } = asked
    const { getWineClubs, subscribe } = wineClubService()
    const calls = { getWineClubs, subscribe }
    this.counter = new ClubSeller(calls, merchantId, new ClubModel(club), subscriptionBill)
  }

  get club() {
    return this.counter.club
  }

  get customer() {
    return this.host.customers.getCustomer() ?? {}
  }

  get prices() {
    return this.purchase?.prices ?? []
  }

  /** How the last try ended, as long as the next one can't simply be made. */
  get problem(): string {
    return this.purchase?.problem ?? ''
  }

  get isBusy(): boolean {
    return this.isChecking || ['under way', 'elsewhere'].includes(this.purchase?.state ?? '')
  }

  /** Nobody knows whether she has joined: only she can say to try again. */
  get isUnanswered(): boolean {
    return !this.isBusy && this.purchase?.state === 'unanswered'
  }

  get answers(): PaymentAnswers {
    const { currentOfferType } = this
    return {
      customer: this.customer,
      showAddress: currentOfferType !== 'pick_up',
      addressPrefix: currentOfferType === 'delivery' ? 'Deliver' : 'Ship',
    }
  }

  /** Asks for the club anew: its price may be another one, and she may be in it already. */
  async enter() {
    const { host, asked, counter } = this
    this.failure = ''
    // Her cards may have got lost when she signed in.
    if (!this.customer.creditCards?.length) host.reloadShopper()
    try {
      const [merchant, clubs = []] = await Promise.all([
        host.getMerchant(asked.merchantId),
        dataOrThrow(counter.reload()),
      ])
      if (!clubs.some(({ id }) => sameId(id, asked.club.id))) throw CLOSED
      if (counter.club.isSubscribed) this.showMembership()
      else await this.offer(merchant)
    } catch (failure) {
      this.failure = failureText(failure)
    }
  }

  /** The shopper goes elsewhere: only a new membership still shows itself to her. */
  leave() {
    this.isOver = true
  }

  private showMembership() {
    if (!this.isOver) this.host.openClub('wineClubSubscriptionInfo', this.asked)
  }

  private async offer(merchant: MerchantRecord) {
    const { club } = this
    const own = offerTypesOf(merchant).filter(type => type !== 'shipping')
    // What the store ships otherwise says nothing of its clubs.
    this.offerTypes = club.hasShipping ? [...own, 'shipping'] : own
    const first = this.offerTypes.find(type => type === 'delivery') ?? this.offerTypes[0]
    if (!first) throw CLOSED
    // She may have chosen her phone's wallet for the bottles in her cart.
    if (!wineClubService().getPaymentMethod(this.customer)) chooseDefaultCard(this.customer)
    this.merchant = merchant
    this.currentOfferType = first
    const purchase = new Purchase(this.counter, this.wishFor(first), () => this.buyer)
    await purchase.preview()
    this.purchase = purchase
  }

  changeOfferType(to: OfferType) {
    if (this.isBusy) return
    this.currentOfferType = to
    void this.purchase?.change(this.wishFor(to))
  }

  private get buyer() {
    const { id } = this.customer
    const card = wineClubService().getPaymentMethod(this.customer)?.token
    return id ? { id, card } : undefined
  }

  private wishFor(offer_type: OfferType): ClubWish {
    return { order: { offer_type }, address_id: this.customer.default_address?.id }
  }

  /** `again` only after her own word, when the last answer was lost. */
  async subscribe(again = false) {
    const { purchase, currentOfferType } = this
    if (this.isBusy || !purchase || !currentOfferType) return
    this.formSubmitted = true
    this.isChecking = true
    try {
      const check = () => wineClubService().checkSubscriptionData(this.customer, currentOfferType)
      const missing = check()
      const isSaved = missing || (await this.host.customers.waitUntilSaved())
      const problem = missing ?? (isSaved ? check() : NOT_SAVED)
      if (problem) return void messages().error(problem)
      // The address may be another one than at first.
      await purchase.change(this.wishFor(currentOfferType))
      await purchase.confirm(again)
      if (purchase.order) completeMembership(this.host, this.club, purchase.wish, this.merchant!)
      else if (this.club.isSubscribed) this.showMembership()
      // Her session may have ended: then she is asked to sign in.
      else this.host.reloadShopper()
    } finally {
      this.isChecking = false
    }
  }
}
