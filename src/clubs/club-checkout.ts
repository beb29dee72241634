import type { ClubRequestData } from '../bridge/widget-calls'
import { dataOrThrow } from '../client/data-or-throw'
import { failureText } from '../client/failure-text'
import type { MerchantRecord } from '../client/records/merchant'
import type { OfferType } from '../client/records/search'
import { messages } from '../common/message-service'
import { chooseDefaultCard } from '../models/card-texts'
import { ClubModel } from '../models/club-model'
import { type ClubOrder, type ClubSelection, ClubSeller } from '../models/purchase/club-seller'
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
  /** Why the club can't be joined, or could not be loaded. */
  failure = ''
  /** The shopper has tried to join: from then on, the screen marks missing answers. */
  formSubmitted = false
  private merchant?: MerchantRecord
  private isChecking = false
  private isOver = false
  private purchase?: Purchase<ClubSelection, ClubOrder>
  private readonly seller: ClubSeller

  constructor(
    private readonly host: ClubHost,
    private readonly request: ClubRequestData,
  ) {
    const { merchantId, club } = request
    const { getWineClubs, subscribe } = wineClubService()
    const calls = { getWineClubs, subscribe }
    this.seller = new ClubSeller(calls, merchantId, new ClubModel(club), subscriptionBill)
  }

  get club() {
    return this.seller.club
  }

  get customer() {
    return this.host.customers.getCustomer() ?? {}
  }

  get prices() {
    return this.purchase?.prices ?? []
  }

  /** The message about the last try: why it failed, or that its answer was lost. */
  get problem(): string {
    return this.purchase?.problem ?? ''
  }

  get isBusy(): boolean {
    return this.isChecking || ['under way', 'elsewhere'].includes(this.purchase?.state ?? '')
  }

  /** The last answer was lost: the shopper has to decide whether to try again. */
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

  /** Loads the club again: its price may have changed, and the shopper may be a member already. */
  async enter() {
    const { host, request, seller } = this
    this.failure = ''
    // The request for the shopper's cards may have failed when she signed in.
    if (!this.customer.creditCards?.length) host.reloadShopper()
    try {
      const [merchant, clubs = []] = await Promise.all([
        host.getMerchant(request.merchantId),
        dataOrThrow(seller.reload()),
      ])
      if (!clubs.some(({ id }) => sameId(id, request.club.id))) throw CLOSED
      if (seller.club.isSubscribed) this.showMembership()
      else await this.offer(merchant)
    } catch (failure) {
      this.failure = failureText(failure)
    }
  }

  /** The shopper leaves the checkout. If she has just joined, the confirmation opens all the same. */
  leave() {
    this.isOver = true
  }

  private showMembership() {
    if (!this.isOver) this.host.openClub('wineClubSubscriptionInfo', this.request)
  }

  private async offer(merchant: MerchantRecord) {
    const { club } = this
    const own = offerTypesOf(merchant).filter(type => type !== 'shipping')
    // Each club says itself whether it ships, whatever the store does with other orders.
    this.offerTypes = club.hasShipping ? [...own, 'shipping'] : own
    const first = this.offerTypes.find(type => type === 'delivery') ?? this.offerTypes[0]
    if (!first) throw CLOSED
    // For the cart the shopper may have chosen Apple Pay, which can't pay a subscription.
    if (!wineClubService().getPaymentMethod(this.customer)) chooseDefaultCard(this.customer)
    this.merchant = merchant
    this.currentOfferType = first
    const purchase = new Purchase(this.seller, this.selectionFor(first), () => this.buyer)
    await purchase.preview()
    this.purchase = purchase
  }

  changeOfferType(to: OfferType) {
    if (this.isBusy) return
    this.currentOfferType = to
    void this.purchase?.change(this.selectionFor(to))
  }

  private get buyer() {
    const { id } = this.customer
    const card = wineClubService().getPaymentMethod(this.customer)?.token
    return id ? { id, card } : undefined
  }

  private selectionFor(offer_type: OfferType): ClubSelection {
    return { order: { offer_type }, address_id: this.customer.default_address?.id }
  }

  /** `again`: the last answer was lost, and the shopper has decided to try again. */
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
      // The shopper may have changed her address since the bill was loaded.
      await purchase.change(this.selectionFor(currentOfferType))
      await purchase.confirm(again)
      if (purchase.order)
        completeMembership(this.host, this.club, purchase.selection, this.merchant!)
      else if (this.club.isSubscribed) this.showMembership()
      // The backend may have signed the shopper out: then this leads to the sign-in.
      else this.host.reloadShopper()
    } finally {
      this.isChecking = false
    }
  }
}
