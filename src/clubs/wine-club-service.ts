import { dataOrThrow } from '../client/data-or-throw'
import { orvix } from '../client/orvix'
import type { ClubRecord, WineClubSubscriptionRequest } from '../client/records/club'
import type { MerchantRecord } from '../client/records/merchant'
import type { OfferType } from '../client/records/search'
import type { StoredCard } from '../models/card-texts'
import { addressService } from '../shopper/address-service'
import type { OrderingCustomer } from '../shopper/checkout/payment-answers'
import { service } from '../tools/service'

/** A store's wine clubs, and what it takes to join one. */
class WineClubService {
  /** What the store calls its club, while it has one. */
  getSubscriptionName(merchant?: Pick<MerchantRecord, 'wine_club'>): string | undefined {
    const { enabled, name } = merchant?.wine_club ?? {}
    return enabled ? name : undefined
  }

  readonly getWineClubs = (merchantId: string) => orvix().wineClubs.getWineClubs(merchantId)

  getSubscriptionInfo(merchantId: string, { id }: Pick<ClubRecord, 'id'>) {
    return dataOrThrow(orvix().wineClubs.getSubscriptionInfo(merchantId, id))
  }

  readonly subscribe = (
    merchantId: string,
    clubId: string,
    { customer, order }: WineClubSubscriptionRequest,
  ) =>
    orvix().wineClubs.subscribe(
      merchantId,
      clubId,
      order.offer_type,
      customer.address_id,
      customer.payment_token,
    )

  /** A membership is paid again and again: only a stored card can do that. */
  getPaymentMethod({ cardChoice, creditCards }: OrderingCustomer): StoredCard | undefined {
    return creditCards?.find(({ token }) => token && token === cardChoice?.val)
  }

  /** The first thing that is missing, in words for the shopper. */
  checkSubscriptionData(customer: OrderingCustomer, offerType: OfferType): string | undefined {
    if (!this.getPaymentMethod(customer)) return 'Please enter your credit card'
    const isBrought = offerType !== 'pick_up'
    if (isBrought && addressService.addressCheck(customer.default_address))
      return 'Please enter your delivery address'
  }
}

export const wineClubService = service(() => new WineClubService())
