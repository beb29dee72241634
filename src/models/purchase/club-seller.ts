import type { ApiResult } from '../../client/api-result'
import { succeeded } from '../../client/api-result'
import type { CallsOf } from '../../client/bind-operations'
import type { wineClubs } from '../../client/operations/without-cart'
import type { ClubRecord, WineClubSubscriptionRequest } from '../../client/records/club'
import { sameId } from '../../tools/same-id'
import { singleFlight } from '../../tools/single-flight'
import { ClubModel } from '../club-model'
import { clubPrices } from './club-prices'
import { memberships } from './memberships'
import type { Buyer, Seller } from './seller'

/** All that a subscriber says but for her card. */
export type ClubWish = Omit<WineClubSubscriptionRequest, 'customer'> & { address_id?: string }

/** A place in a club. It has the club's own id, by which it is found again: nobody has two. */
export interface ClubOrder {
  id: string
  /** The store's number for it, where it has told one. */
  number?: string
}

/**
 * Takes subscribers of one club. What they pay is worked out here, by the club as it was last heard of;
 * before anything is ordered it is asked for again.
 */
export class ClubSeller implements Seller<ClubWish, ClubOrder> {
  readonly itemKey: string
  readonly alreadyOwnedText = 'You are a member of this club already.'

  constructor(
    private readonly calls: Pick<CallsOf<typeof wineClubs>, 'getWineClubs' | 'subscribe'>,
    private readonly merchantId: string,
    public club: ClubModel,
    /** What a checkout writes on its bill. */
    private readonly bill: typeof clubPrices = clubPrices,
  ) {
    this.itemKey = `${merchantId} wine_club ${club.id}`
  }

  /** The club as it is now, and whether she is in it. */
  readonly reload = singleFlight(async (): Promise<ApiResult<ClubRecord[]>> => {
    const answer = await this.calls.getWineClubs(this.merchantId)
    const club = answer?.data?.find(({ id }) => sameId(id, this.club.id))
    const wasIn = this.club.isSubscribed
    if (club) this.club = new ClubModel(club)
    if (this.club.isSubscribed && !wasIn) memberships().announceChange()
    return answer
  })

  async preview(wish: ClubWish, anew = false) {
    const answer = anew ? await this.reload() : undefined
    if (answer && !succeeded(answer)) return { ...answer, data: undefined }
    return {
      result: 0,
      data: { payment_details: { price_descriptors: this.bill(this.club, wish) } },
    }
  }

  /** Who gets it, and where, costs nothing. */
  pricedPart({ order, addons }: ClubWish) {
    return { order, addons }
  }

  async place({ address_id, ...wish }: ClubWish, { card = '' }: Buyer) {
    const customer = { address_id, payment_token: card }
    const request = { customer, ...wish }
    const answer = await this.calls.subscribe(this.merchantId, this.club.id, request)
    return { ...answer, data: { id: this.club.id, number: answer?.data?.id } }
  }

  async findOrders(): Promise<ClubOrder[] | undefined> {
    if (!succeeded(await this.reload())) return undefined
    return this.club.isSubscribed ? [{ id: this.club.id }] : []
  }
}
