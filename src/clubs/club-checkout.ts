import type { ClubRequestData } from '../bridge/widget-calls'
import { dataOrThrow } from '../client/data-or-throw'
import { failureText } from '../client/failure-text'
import type { MerchantRecord } from '../client/records/merchant'
import type { OfferType } from '../client/records/search'
import { messages } from '../common/message-service'
import { chooseDefaultCard } from '../models/card-texts'
import { ClubModel } from '../models/club-model'
import {
  type ClubMembership,
  ClubPurchaseApi,
  type MembershipSelection,
} from '../models/purchase/club-purchase-api'
import { Purchase } from '../models/purchase/purchase'
import type { CheckoutFormAnswers } from '../shopper/checkout/checkout-form-answers'
import { getOfferTypes } from '../shopper/checkout/offer-types'
import type { PublicText } from '../tools/public-text'
import { sameId } from '../tools/same-id'
import type { ClubHost } from './club-host'
import { reportAndShowMembership } from './report-and-show-membership'
import { subscriptionBill } from './subscription-bill'
import { wineClubService } from './wine-club-service'

const CLUB_CLOSED_TEXT = 'This club takes no new members.'
const NOT_SAVED_TEXT =
  'Your last change has not been saved. Please look at it again before you join the club.'

/**
 * The logic of a club's checkout, without its screen: the choice of an offer type (delivery, pickup or
 * shipping), the bill, and joining the club.
 */
export class ClubCheckout {
  offerTypes: OfferType[] = []
  /** How the shopper wants to get the bottles. Missing until the club has loaded. */
  currentOfferType?: OfferType
  /** Why the club can't be joined or has not loaded. The screen then shows this instead of the form. */
  loadFailure = ''
  /** Whether the shopper has tried to join. From then on, the screen marks the rows that are still empty. */
  formSubmitted = false
  private merchant?: MerchantRecord
  /** True from the tap on "Join Now" until the shopper has joined, or reads why not. */
  private isJoining = false
  private hasShopperLeft = false
  private purchase?: Purchase<MembershipSelection, ClubMembership>
  private readonly purchaseApi: ClubPurchaseApi

  constructor(
    private readonly page: ClubHost,
    private readonly clubToJoin: ClubRequestData,
  ) {
    const { merchantId, club } = clubToJoin
    const { getWineClubs, subscribe } = wineClubService()
    const calls = { getWineClubs, subscribe }
    this.purchaseApi = new ClubPurchaseApi(calls, merchantId, new ClubModel(club), subscriptionBill)
  }

  get club() {
    return this.purchaseApi.club
  }

  get customer() {
    return this.page.customerService.getCustomer() ?? {}
  }

  get billRows() {
    return this.purchase?.billRows ?? []
  }

  /** A message about the last try to join: why it failed, or that its answer was lost. */
  get joinProblem(): string {
    return this.purchase?.problem ?? ''
  }

  /** Whether the shopper is joining the club at this moment, in this tab or in another one. */
  get isBusy(): boolean {
    return (
      this.isJoining || ['under way', 'in another tab'].includes(this.purchase?.orderingState ?? '')
    )
  }

  /**
   * Whether the backend's answer to "Join Now" was lost. The shopper then has to decide whether to try again.
   */
  get isJoinUnanswered(): boolean {
    return !this.isBusy && this.purchase?.orderingState === 'unanswered'
  }

  /** What the checkout form shows: the shopper's data, and an address only for delivery or shipping. */
  get formAnswers(): CheckoutFormAnswers {
    const { currentOfferType } = this
    return {
      customer: this.customer,
      showAddress: currentOfferType !== 'pick_up',
      addressPrefix: currentOfferType === 'delivery' ? 'Deliver' : 'Ship',
    }
  }

  /** Loads the club again, because its price may have changed, and the shopper may be a member by now. */
  async loadClub() {
    const { page, clubToJoin, purchaseApi } = this
    this.loadFailure = ''
    // The request for the shopper's cards may have failed at the sign-in, so the shopper's data is loaded
    // again.
    if (!this.customer.creditCards?.length) page.reloadShopper()
    try {
      const [merchant, clubs = []] = await Promise.all([
        page.getMerchant(clubToJoin.merchantId),
        dataOrThrow(purchaseApi.reload()),
      ])
      if (!clubs.some(({ id }) => sameId(id, clubToJoin.club.id))) throw CLUB_CLOSED_TEXT
      if (purchaseApi.club.isSubscribed) this.showMembership()
      else await this.prepareForm(merchant)
    } catch (failure) {
      this.loadFailure = failureText(failure)
    }
  }

  /**
   * To be called when the shopper leaves the checkout. If they are joining the club at that moment, the
   * confirmation still opens.
   */
  leaveScreen() {
    this.hasShopperLeft = true
  }

  private showMembership() {
    if (!this.hasShopperLeft) this.page.openClubScreen('wineClubSubscriptionInfo', this.clubToJoin)
  }

  /** Lists the ways to get the bottles, and loads the bill for delivery, or else for the first way. */
  private async prepareForm(merchant: MerchantRecord) {
    const { club } = this
    const storeOfferTypes = getOfferTypes(merchant).filter(type => type !== 'shipping')
    // Each club has its own setting for shipping. The store's own setting is for other orders.
    this.offerTypes = club.hasShipping ? [...storeOfferTypes, 'shipping'] : storeOfferTypes
    const firstType = this.offerTypes.find(type => type === 'delivery') ?? this.offerTypes[0]
    if (!firstType) throw CLUB_CLOSED_TEXT
    // The shopper may have chosen Apple Pay for their cart, but it can't pay for a subscription.
    if (!wineClubService().getPaymentMethod(this.customer)) chooseDefaultCard(this.customer)
    this.merchant = merchant
    this.currentOfferType = firstType
    const purchase = new Purchase(this.purchaseApi, this.selectionFor(firstType), () => this.buyer)
    await purchase.loadPrices()
    this.purchase = purchase
  }

  changeOfferType(to: OfferType) {
    if (this.isBusy) return
    this.currentOfferType = to
    void this.purchase?.changeSelection(this.selectionFor(to))
  }

  private get buyer() {
    const { id } = this.customer
    const card = wineClubService().getPaymentMethod(this.customer)?.token
    return id ? { id, card } : undefined
  }

  private selectionFor(offer_type: OfferType): MembershipSelection {
    return { order: { offer_type }, address_id: this.customer.default_address?.id }
  }

  /** Joins the club. `again` is true if an earlier answer was lost and the shopper wants to try again. */
  async subscribe(again = false) {
    const { purchase, currentOfferType } = this
    if (this.isBusy || !purchase || !currentOfferType) return
    this.formSubmitted = true
    this.isJoining = true
    try {
      const findMissing = () =>
        wineClubService().checkSubscriptionData(this.customer, currentOfferType)
      const missing = findMissing()
      const isSaved = missing || (await this.page.customerService.waitUntilSaved())
      const problem = missing ?? (isSaved ? findMissing() : NOT_SAVED_TEXT)
      if (problem) return void messages().error(problem as PublicText)
      // The shopper may have changed the address since the bill was loaded.
      await purchase.changeSelection(this.selectionFor(currentOfferType))
      await purchase.confirm(again)
      if (purchase.order)
        reportAndShowMembership(this.page, this.club, purchase.selection, this.merchant!)
      else if (this.club.isSubscribed) this.showMembership()
      // The shopper may be signed out by now, or may have deleted the card elsewhere. Loading the account again
      // notices both.
      else await this.page.reloadAccount()
    } finally {
      this.isJoining = false
    }
  }
}
