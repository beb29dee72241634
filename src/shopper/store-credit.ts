import type { MerchantRecord } from '../client/records/merchant'
import { isBlank } from '../tools/is-blank'
import { formatMoney } from '../tools/money'

type Store = MerchantRecord | null | undefined

/** The credit that a shopper has collected at a store, and whether an order can be paid with it. */
export abstract class StoreCredit {
  /**
   * The id of the shopper who has chosen to pay with credit. For the next shopper who signs in, the choice
   * doesn't count.
   */
  private creditPayerId?: string

  /** The signed-in shopper, with their credit at the store. */
  protected abstract get storeCreditOwner():
    | { id?: string; storeCredits?: number | null }
    | null
    | undefined

  /** The shopper's credit at the store, in dollars or points. */
  getStoreCredits(): number {
    return Number(this.storeCreditOwner?.storeCredits) || 0
  }

  hasStoreCredit(): boolean {
    return this.getStoreCredits() > 0
  }

  /** How much credit a shopper must have collected before this store accepts any. */
  getMerchantMinimumStoreCredit(merchant: Store): number | undefined {
    if (!isBlank(merchant)) return merchant?.minimum_store_credit_amount
    console.error("Can't getMerchantMinimumStoreCredit - no merchant data.")
  }

  /** The amount that is missing before the shopper can spend any credit. */
  missingStoreCredits(merchant: Store): number {
    const credits = this.getStoreCredits()
    const minimum = this.getMerchantMinimumStoreCredit(merchant) ?? 0
    return credits && (!minimum || credits > minimum) ? 0 : minimum - credits
  }

  /** Whether the shopper has collected enough credit to pay with it. */
  canUseStoreCredits(merchant: Store): boolean {
    return this.hasStoreCredit() && this.missingStoreCredits(merchant) <= 0
  }

  /** Whether this store accepts credit at all, no matter how much the shopper has. */
  canPayWithStoreCredits(merchant: Store): boolean {
    return Boolean(merchant?.allow_store_credit_use)
  }

  /** Remembers whether the shopper wants to pay with credit. The amount of the credit stays the same. */
  setStoreCredit(isWanted: boolean) {
    this.creditPayerId = isWanted ? this.storeCreditOwner?.id : undefined
  }

  /**
   * Whether the order is paid with credit. Some stores let the shopper choose. At all other stores, an order
   * uses the credit as soon as there is enough.
   */
  shouldUseStoreCredit(merchant: Store): boolean {
    if (isBlank(merchant)) return false
    const isChosen =
      this.creditPayerId !== undefined && this.creditPayerId === this.storeCreditOwner?.id
    const isWanted = !merchant?.user_defined_store_credit || isChosen
    return isWanted && this.canUseStoreCredits(merchant)
  }

  /** The shopper's credit in percent of the store's minimum. Can be over 100. */
  getStoreCreditProgress(merchant: Store): number {
    return (100 * this.getStoreCredits()) / (this.getMerchantMinimumStoreCredit(merchant) ?? 0)
  }

  /** An amount of credit as a text: "$12.00", or "12 Points" at stores that count points. */
  formatStoreCredit(amount: number | undefined, merchant: Store, hideSymbol = false): string {
    if (!merchant?.store_credit_points_mode) return formatMoney(amount)
    const points = String(Math.floor(amount ?? 0))
    return hideSymbol ? points : `${points} Points`
  }

  getStoreCreditFormatted(merchant: Store, hideSymbol?: boolean): string {
    return this.formatStoreCredit(this.getStoreCredits(), merchant, hideSymbol)
  }

  getMerchantMinimumStoreCreditFormatted(merchant: Store): string {
    return this.formatStoreCredit(this.getMerchantMinimumStoreCredit(merchant), merchant)
  }

  missingStoreCreditsFormatted(merchant: Store, hideSymbol?: boolean): string {
    return this.formatStoreCredit(this.missingStoreCredits(merchant), merchant, hideSymbol)
  }
}
