import { succeeded } from '../../client/api-result'
import { orvix } from '../../client/orvix'
import { modals } from '../../common/modal-service'
import { Customer } from '../../models/customer'
import { type CustomerOrNull, customerStore } from '../../models/customer-store'
import { onShopperChange } from '../../models/on-shopper-change'
import { PaymentMethod } from '../../models/payment-method'
import { getPaymentCard } from '../../models/purchase/item-purchase-api'
import type { Buyer } from '../../models/purchase/purchase-api'
import { customerService } from '../../shopper/customer-service'
import { loginService } from '../../shopper/login-service'
import { inBackground } from '../../tools/in-background'
import { LatestOnly } from '../../tools/latest-only'

/**
 * The shopper who buys tickets or a gift card in a pop-up, and the card that pays. Both can change while the
 * pop-up is open: the shopper may sign out in another tab, or remove the card.
 */
export class Payer {
  private hasLastRequestFailed = false
  private isLoading = false
  /** Whether another shopper may be signed in by now. */
  private isCustomerOutdated = false
  private readonly latestCustomerRequest = new LatestOnly()
  private readonly latestCardRequest = new LatestOnly()
  private readonly customerService = customerService()
  /** The ids of the shopper's cards, as one text. Another text means that the cards have changed. */
  private lastCardTokens?: string

  constructor(private readonly merchantId: string) {}

  /**
   * The shopper who is signed in. Undefined while the shopper loads, null if nobody is signed in or if that
   * isn't known.
   */
  get customer(): Customer | null | undefined {
    if (this.isLoading) return undefined
    return this.isCustomerOutdated ? null : this.customerService.getCustomer()
  }

  /** Whether `customer` is null only because the request for the shopper has failed. */
  get isCustomerUnknown(): boolean {
    return this.hasLastRequestFailed && this.customer === null
  }

  get card(): PaymentMethod | undefined {
    return getPaymentCard(this.customer ?? undefined)
  }

  readonly getIdAndCard = (): Buyer | undefined => {
    const { id } = this.customer ?? {}
    return id ? { id, card: this.card?.token } : undefined
  }

  /**
   * Loads the shopper with their cards, and loads them again after changes in other windows. The returned
   * function ends this.
   */
  watchCustomer(): () => void {
    void this.loadCustomer()
    this.lastCardTokens = joinCardTokens(customerStore().getCustomer())
    const stopFunctions = [
      customerStore().onCustomerChange(customer => {
        const cards = joinCardTokens(customer)
        const isSameShopper = customer?.id === this.customerService.getCustomer()?.id
        if (!isSameShopper) this.hideAndReloadCustomer()
        else if (cards !== this.lastCardTokens) void this.loadCards()
        this.lastCardTokens = cards
      }),
      // `onCustomerChange` reports a sign-in in another tab only if the site has our account page.
      onShopperChange(isInOtherTab => isInOtherTab && this.hideAndReloadCustomer()),
    ]
    return () => {
      for (const stop of stopFunctions) stop()
    }
  }

  /** Hides the shopper's data and the list of cards, and finds out who is signed in now. */
  private hideAndReloadCustomer() {
    this.isCustomerOutdated = true
    modals().hide()
    void this.loadCustomer()
  }

  /**
   * Called after a failed order: in the meantime, the shopper may have been signed out, or may have deleted the card
   * elsewhere.
   */
  async reloadAfterFailure() {
    const answer = await orvix()
      .currentUser()
      .catch(() => undefined)
    if (answer && !succeeded(answer)) this.hideAndReloadCustomer()
    else await this.loadCards()
  }

  /** Loads the shopper who is signed in, with the cards that this store accepts. */
  async loadCustomer() {
    const isLatest = this.latestCustomerRequest.start()
    this.isLoading = true
    this.hasLastRequestFailed = false
    try {
      const found = await loginService().cookieLogin(this.merchantId)
      if (found?.lacksCards) inBackground(found.loadStorePaymentMethods(this.merchantId))
    } catch (failure) {
      // If nobody is signed in, `cookieLogin` throws null. This is no failure.
      if (isLatest()) this.hasLastRequestFailed = failure !== null
    }
    if (!isLatest()) return
    this.isLoading = false
    this.isCustomerOutdated &&= this.hasLastRequestFailed
  }

  /** Loads the shopper's cards again. If that fails, the cards stay as they were. */
  private async loadCards() {
    const isLatest = this.latestCardRequest.start()
    const customer = this.customerService.getCustomer()
    const cards = await Customer.getPaymentMethods(this.merchantId).catch(() => undefined)
    if (cards && customer && customer === this.customerService.getCustomer() && isLatest())
      customer.creditCards = cards.map(card => new PaymentMethod(card))
  }
}

function joinCardTokens(customer?: CustomerOrNull) {
  return customer?.creditCards?.map(({ token }) => token).join()
}
