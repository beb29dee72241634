import { latest } from '../tools/latest'
import type { Cart } from './cart'
import { cartPosts, type Units, unitsOf } from './cart-posts'

/**
 * What the backend keeps of a cart, as far as this page knows.
 *
 * The shopper changes her cart at once, whatever is on its way. When the stored one comes, each option
 * has what both had in common, and whatever either of them has beside it: nothing gets lost, and nothing
 * counts twice.
 */
export class StoredCart {
  readonly loads = latest()
  /** It is on its way. Sent before it has come, a change would take its place. */
  isAwaited = false
  /** The shopper has changed something in this very tab that may not be there yet. */
  isChanged = false
  private readonly postponed: (() => void)[] = []
  /** Any of these may be there. Only one, when it is known. */
  private may: Units[] = [[]]
  /** Whose account has it. A guest's may have turned into one of which nothing is known. */
  private whose?: string

  /** A cart of another offer type takes over the stored one, too. */
  constructor(public cart: Cart) {}

  get known(): Units[] {
    const { shopperId } = cartPosts()
    return shopperId && shopperId === this.whose ? this.may : [[], ...this.may]
  }

  /** Does it at once, or when the awaited cart is here; never, when that is no longer wanted. */
  whenHere(work: () => void): void {
    if (this.isAwaited) this.postponed.push(work)
    else work()
  }

  isHere(): void {
    for (const work of this.postponed.splice(0)) work()
  }

  suppose(...contents: Units[]): void {
    this.may.push(...contents)
  }

  /** However many are there: she wants none of them. */
  takeOut(optionId: string): void {
    const all = { option_id: optionId, quantity: Number.MAX_SAFE_INTEGER }
    this.may.push([all, ...this.may.at(-1)!])
  }

  found(units: Units): void {
    this.may = [units]
    this.whose = cartPosts().shopperId
  }

  /** `sent` tells what is there then, or nothing when that is not sure. */
  async send(units: Units, sent: Promise<Units | undefined>): Promise<void> {
    this.may.push(units)
    const there = await sent
    // The stored cart itself may have come since.
    if (!there || !this.may.includes(there)) return
    this.found(there)
    this.isChanged = false
  }

  /** How many there are, when the page has `here` and the backend `there`. */
  together(optionId: string, here: number, there: number): number {
    const known = this.known.map(units => unitsOf(units, optionId))
    const [least, most] = [Math.min(...known), Math.max(...known)]
    // She has taken it out.
    if (!here && most) return 0
    const [, common = 0] = [least, there, most].sort((a, b) => a - b)
    return here + there - common
  }
}
