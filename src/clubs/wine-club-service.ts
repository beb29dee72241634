import { accepted } from '../client/accepted'
import { orvix } from '../client/orvix'
import type { ClubRecord } from '../client/records/club'
import type { MerchantRecord } from '../client/records/merchant'
import { service } from '../tools/service'

/** A store's wine clubs, as the backend has them. */
class WineClubService {
  /** What the store calls its club, while it has one. */
  getSubscriptionName(merchant?: Pick<MerchantRecord, 'wine_club'>): string | undefined {
    const { enabled, name } = merchant?.wine_club ?? {}
    return enabled ? name : undefined
  }

  async getWineClubs(merchantId: string): Promise<ClubRecord[]> {
    return (await accepted(orvix().wineClubs.getWineClubs(merchantId))) ?? []
  }
}

export const wineClubService = service(() => new WineClubService())
