import { dataOrThrow } from '../client/data-or-throw'
import { orvix } from '../client/orvix'
import type { ClubRecord, WineClubSubscriptionRequest } from '../client/records/club'
import type { MerchantRecord } from '../client/records/merchant'
import type { OfferType } from '../client/records/search'
import type { PaymentMethodCopy } from '../models/payment-method'
import { addressService } from '../shopper/address-service'
import type { OrderingCustomer } from '../shopper/checkout/checkout-form-answers'
import { lazyService } from '../tools/lazy-service'

/** Loads a store's wine clubs, and checks what a shopper needs to join one. */
class WineClubService {
  /** The name that the store gives its clubs. Undefined if the store has no clubs. */
  getSubscriptionName(merchant?: Pick<MerchantRecord, 'wine_club'>): string | undefined {
    const { enabled, name } = merchant?.wine_club ?? {}
    return enabled ? name : undefined
  }

  readonly getWineClubs = (merchantId: string) => orvix().wineClubs.getWineClubs(merchantId)

  /** The shopper's own subscription to a club, with its address, card and dates. */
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

  /**
   * The card that the shopper has chosen. It has to be a stored card, because a membership is paid in each
   * cycle.
   */
  getPaymentMethod({ cardChoice, creditCards }: OrderingCustomer): PaymentMethodCopy | undefined {
    return creditCards?.find(({ token }) => token && token === cardChoice?.val)
  }

  /**
   * Returns a text that says what the shopper still has to enter to join a club. Undefined if nothing is
   * missing.
   */
  checkSubscriptionData(customer: OrderingCustomer, offerType: OfferType): string | undefined {
    if (!this.getPaymentMethod(customer)) return 'Please enter your credit card'
    const needsAddress = offerType !== 'pick_up'
    if (needsAddress && addressService.addressCheck(customer.default_address))
      return 'Please enter your delivery address'
  }
}

export const wineClubService = lazyService(() => new WineClubService())
