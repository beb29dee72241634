import { succeeded } from '../../client/api-result'
import { orvix } from '../../client/orvix'
import { modals } from '../../common/modal-service'
import { Customer } from '../../models/customer'
import { customerStore, type KnownCustomer } from '../../models/customer-store'
import { onShopperChange } from '../../models/on-shopper-change'
import { PaymentMethod } from '../../models/payment-method'
import { cardToPay } from '../../models/purchase/item-seller'
import type { Buyer } from '../../models/purchase/seller'
import { customerService } from '../../shopper/customer-service'
import { loginService } from '../../shopper/login-service'
import { inBackground } from '../../tools/in-background'
import { latestOnly } from '../../tools/latest-only'

/**
 * Who pays for one thing, and with what: that differs by store. The account panel of the merchant's
 * page, if there is one, may sign her out meanwhile, or have another card.
 */
export class Payer {
  private hasFailed = false
  private isLooking = false
  private isOutdated = false
  private readonly looks = latestOnly()
  private readonly lists = latestOnly()
  private readonly shopper = customerService()
  /** What the account panel had last. */
  private knownCards?: string

  constructor(private readonly merchantId: string) {}

  /** Nothing while that is not known, null when it is nobody. */
  get customer(): Customer | null | undefined {
    if (this.isLooking) return undefined
    return this.isOutdated ? null : this.shopper.getCustomer()
  }

  /** Nobody could say who she is: that she is nobody is not known then. */
  get hasNoAnswer(): boolean {
    return this.hasFailed && this.customer === null
  }

  get card(): PaymentMethod | undefined {
    return cardToPay(this.customer ?? undefined)
  }

  readonly buyer = (): Buyer | undefined => {
    const { id } = this.customer ?? {}
    return id ? { id, card: this.card?.token } : undefined
  }

  /** Returns the end of it. */
  follow(): () => void {
    void this.findCustomer()
    const store = customerStore()
    this.knownCards = cardsOf(store.getCustomer())
    const ends = [
      store.onCustomerChange(customer => {
        const cards = cardsOf(customer)
        const isHer = customer?.id === this.shopper.getCustomer()?.id
        if (!isHer) this.lookAnew()
        else if (cards !== this.knownCards) void this.loadCards()
        this.knownCards = cards
      }),
      // Without an account panel nobody else would tell.
      onShopperChange(isInOtherTab => isInOtherTab && this.lookAnew()),
    ]
    return () => {
      for (const end of ends) end()
    }
  }

  /** Whoever was there may have left: what is known is hers, and so are the cards to choose from. */
  private lookAnew() {
    this.isOutdated = true
    modals().hide()
    void this.findCustomer()
  }

  /** After a refusal: her session may have ended while she looked at the prices. */
  async checkSession() {
    const answer = await orvix()
      .currentUser()
      .catch(() => undefined)
    if (answer && !succeeded(answer)) this.lookAnew()
  }

  /** Finds out who she is, and what this store takes from her. */
  async findCustomer() {
    const isLatest = this.looks()
    this.isLooking = true
    this.hasFailed = false
    try {
      const found = await loginService().cookieLogin(this.merchantId)
      if (found?.lacksCards) inBackground(found.loadPaymentMethods(this.merchantId))
    } catch (failure) {
      // For nobody there is no reason.
      if (isLatest()) this.hasFailed = failure !== null
    }
    if (!isLatest()) return
    this.isLooking = false
    this.isOutdated &&= this.hasFailed
  }

  /** Without an answer those that she had before stay. */
  private async loadCards() {
    const isLatest = this.lists()
    const customer = this.shopper.getCustomer()
    const cards = await Customer.getPaymentMethods(this.merchantId).catch(() => undefined)
    if (cards && customer && customer === this.shopper.getCustomer() && isLatest())
      customer.creditCards = cards.map(card => new PaymentMethod(card))
  }
}

function cardsOf(customer?: KnownCustomer) {
  return customer?.creditCards?.map(({ token }) => token).join()
}
