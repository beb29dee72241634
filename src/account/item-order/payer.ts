import { succeeded } from '../../client/api-result'
import { orvix } from '../../client/orvix'
import { modals } from '../../common/modal-service'
import { Customer } from '../../models/customer'
import { type CustomerOrNull, customerStore } from '../../models/customer-store'
import { onShopperChange } from '../../models/on-shopper-change'
import { PaymentMethod } from '../../models/payment-method'
import { getPaymentCard } from '../../models/purchase/item-sales-api'
import type { Buyer } from '../../models/purchase/sales-api'
import { customerService } from '../../shopper/customer-service'
import { loginService } from '../../shopper/login-service'
import { inBackground } from '../../tools/in-background'
import { LatestOnly } from '../../tools/latest-only'

/**
 * The shopper who pays for a single item, and her card. Each store accepts other cards. While the pop-up is
 * open, the shopper and her cards may change in the account's panel on the merchant's page, or in another
 * tab.
 */
export class Payer {
  private hasFailed = false
  private isLoading = false
  /** Whether another shopper may be signed in by now. */
  private isCustomerOutdated = false
  private readonly lookups = new LatestOnly()
  private readonly cardLoads = new LatestOnly()
  private readonly customerService = customerService()
  /** The cards that the account's panel sent last, as a text to compare. */
  private lastCardTokens?: string

  constructor(private readonly merchantId: string) {}

  /** The shopper who is signed in: null if nobody is, undefined while that is unknown. */
  get customer(): Customer | null | undefined {
    if (this.isLoading) return undefined
    return this.isCustomerOutdated ? null : this.customerService.getCustomer()
  }

  /** Whether the request for the shopper has failed, so that it is still unknown who is signed in. */
  get isCustomerUnknown(): boolean {
    return this.hasFailed && this.customer === null
  }

  get card(): PaymentMethod | undefined {
    return getPaymentCard(this.customer ?? undefined)
  }

  readonly getBuyer = (): Buyer | undefined => {
    const { id } = this.customer ?? {}
    return id ? { id, card: this.card?.token } : undefined
  }

  /**
   * Loads the shopper, and again whenever she changes in another window. Returns a function that stops
   * watching her.
   */
  watchCustomer(): () => void {
    void this.findCustomer()
    const store = customerStore()
    this.lastCardTokens = joinCardTokens(store.getCustomer())
    const stopFunctions = [
      store.onCustomerChange(customer => {
        const cards = joinCardTokens(customer)
        const isSameShopper = customer?.id === this.customerService.getCustomer()?.id
        if (!isSameShopper) this.resetCustomer()
        else if (cards !== this.lastCardTokens) void this.loadCards()
        this.lastCardTokens = cards
      }),
      // If the page has no account's panel, only another tab can report that the shopper has changed.
      onShopperChange(isInOtherTab => isInOtherTab && this.resetCustomer()),
    ]
    return () => {
      for (const stop of stopFunctions) stop()
    }
  }

  /** Hides the shopper and her list of cards, and finds out who is signed in now. */
  private resetCustomer() {
    this.isCustomerOutdated = true
    modals().hide()
    void this.findCustomer()
  }

  /**
   * To be called after a refused order. Finds out whether the shopper was signed out while the pop-up was
   * open.
   */
  async checkSession() {
    const answer = await orvix()
      .currentUser()
      .catch(() => undefined)
    if (answer && !succeeded(answer)) this.resetCustomer()
  }

  /** Loads the shopper who is signed in, with the cards that she can use at this store. */
  async findCustomer() {
    const isLatest = this.lookups.start()
    this.isLoading = true
    this.hasFailed = false
    try {
      const found = await loginService().cookieLogin(this.merchantId)
      if (found?.lacksCards) inBackground(found.loadPaymentMethods(this.merchantId))
    } catch (failure) {
      // If nobody is signed in, `cookieLogin` throws null. This is no failure.
      if (isLatest()) this.hasFailed = failure !== null
    }
    if (!isLatest()) return
    this.isLoading = false
    this.isCustomerOutdated &&= this.hasFailed
  }

  /** Loads the shopper's cards again. If that fails, the cards stay as they were. */
  private async loadCards() {
    const isLatest = this.cardLoads.start()
    const customer = this.customerService.getCustomer()
    const cards = await Customer.getPaymentMethods(this.merchantId).catch(() => undefined)
    if (cards && customer && customer === this.customerService.getCustomer() && isLatest())
      customer.creditCards = cards.map(card => new PaymentMethod(card))
  }
}

function joinCardTokens(customer?: CustomerOrNull) {
  return customer?.creditCards?.map(({ token }) => token).join()
}
