import type { ApiResult } from '../../client/api-result'
import { succeeded } from '../../client/api-result'
import type { BackendCalls } from '../../client/create-calls-from-table'
import type { wineClubs } from '../../client/operations/without-cart'
import type { ClubRecord, WineClubSubscriptionRequest } from '../../client/records/club'
import { joinRepeatedCalls } from '../../tools/join-repeated-calls'
import { sameId } from '../../tools/same-id'
import { ClubModel } from '../club-model'
import { getClubBill } from './club-prices'
import { membershipChanges } from './membership-changes'
import type { Buyer, PurchaseApi } from './purchase-api'

/** All that a shopper chooses before joining a club, except the card. */
export type MembershipSelection = Omit<WineClubSubscriptionRequest, 'customer'> & {
  address_id?: string
}

export interface ClubMembership {
  /** The club's id: a shopper has only one membership in a club. */
  id: string
  /**
   * The store's number for the membership. Known only right after the order, because the club's record doesn't
   * have it.
   */
  number?: string
}

/**
 * The backend calls that sell memberships in one club. The prices are computed here from the club's record,
 * which is loaded again before each order.
 */
export class ClubPurchaseApi implements PurchaseApi<MembershipSelection, ClubMembership> {
  readonly itemKey: string
  readonly alreadyOwnedText = 'You are a member of this club already.'

  constructor(
    private readonly calls: Pick<BackendCalls<typeof wineClubs>, 'getWineClubs' | 'subscribe'>,
    private readonly merchantId: string,
    public club: ClubModel,
    /** A screen can give its own function, if its bill has other rows. */
    private readonly getBill: typeof getClubBill = getClubBill,
  ) {
    this.itemKey = `${merchantId} wine_club ${club.id}`
  }

  /** Loads the club's current record, which also says whether the shopper is a member. */
  readonly reload = joinRepeatedCalls(async (): Promise<ApiResult<ClubRecord[]>> => {
    const answer = await this.calls.getWineClubs(this.merchantId)
    const club = answer?.data?.find(({ id }) => sameId(id, this.club.id))
    const wasSubscribed = this.club.isSubscribed
    if (club) this.club = new ClubModel(club)
    if (this.club.isSubscribed && !wasSubscribed) membershipChanges().announceChange()
    return answer
  })

  async loadPrices(selection: MembershipSelection, mustReload = false) {
    const answer = mustReload ? await this.reload() : undefined
    if (answer && !succeeded(answer)) return { ...answer, data: undefined }
    return {
      result: 0,
      data: { payment_details: { price_descriptors: this.getBill(this.club, selection) } },
    }
  }

  /** The recipient and the address don't change the price. */
  getPriceRelevantPart({ order, addons }: MembershipSelection) {
    return { order, addons }
  }

  async placeOrder({ address_id, ...selection }: MembershipSelection, { card = '' }: Buyer) {
    const customer = { address_id, payment_token: card }
    const request = { customer, ...selection }
    const answer = await this.calls.subscribe(this.merchantId, this.club.id, request)
    return { ...answer, data: { id: this.club.id, number: answer?.data?.id } }
  }

  async findPlacedOrders(): Promise<ClubMembership[] | undefined> {
    if (!succeeded(await this.reload())) return undefined
    return this.club.isSubscribed ? [{ id: this.club.id }] : []
  }
}
