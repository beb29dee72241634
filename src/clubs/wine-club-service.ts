import { dataOrThrow } from '../client/data-or-throw'
import { orvix } from '../client/orvix'
import type { ClubRecord, WineClubSubscriptionRequest } from '../client/records/club'
import type { MerchantRecord } from '../client/records/merchant'
import type { OfferType } from '../client/records/search'
import type { StoredCard } from '../models/card-texts'
import { addressService } from '../shopper/address-service'
import type { OrderingCustomer } from '../shopper/checkout/payment-answers'
import { service } from '../tools/service'

/** Loads a store's wine clubs, and checks what a shopper needs to join one. */
class WineClubService {
  /** The name that the store gives its clubs; nothing if it has none. */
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

  /** A membership is paid each cycle, which takes a stored card. */
  getPaymentMethod({ cardChoice, creditCards }: OrderingCustomer): StoredCard | undefined {
    return creditCards?.find(({ token }) => token && token === cardChoice?.val)
  }

  /** Answers what the shopper has to enter first; nothing if all is there. */
  checkSubscriptionData(customer: OrderingCustomer, offerType: OfferType): string | undefined {
    if (!this.getPaymentMethod(customer)) return 'Please enter your credit card'
    const needsAddress = offerType !== 'pick_up'
    if (needsAddress && addressService.addressCheck(customer.default_address))
      return 'Please enter your delivery address'
  }
}

export const wineClubService = service(() => new WineClubService())
