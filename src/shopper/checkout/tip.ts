import type { TipChoice } from '../../client/records/merchant'
import type { ChosenTip } from '../../models/cart-state'
import { toPlainAmount } from '../../tools/money'

/**
 * The shopper's tip. `chosen` belongs to the caller, so that the choice is still there after the screen has
 * closed. `onSelect` is called with each new amount, like "3.60": a tip in percent changes with the bill.
 */
export class Tip {
  /** The amount with which `onSelect` was called last. */
  private lastReported?: string

  constructor(
    readonly chosen: ChosenTip,
    private readonly onAmountChange: (amount: string) => void,
  ) {}

  /**
   * `choice` is the button: a percentage like 18, "cash" or "custom". Some stores write their percentages as
   * texts.
   */
  isChosen(choice: TipChoice): boolean {
    return String(choice) === String(this.chosen.choice)
  }

  /** The amount that the shopper has typed. */
  get customAmount(): number {
    return this.chosen.custom ?? 0
  }

  /** The tip in dollars for one of the buttons. */
  amountOf(choice: TipChoice | undefined, total: number): number {
    if (choice === 'cash') return 0
    if (choice === 'custom') return this.customAmount
    return ((Number(choice) || 0) * total) / 100
  }

  choose(choice: TipChoice, total: number) {
    this.chosen.choice = choice
    this.reportTip(total)
  }

  /** Chooses an amount that the shopper has typed. Ignores a text that isn't a positive amount. */
  chooseCustom(typed: string, total: number) {
    const amount = Number(toPlainAmount(typed))
    if (!(amount > 0)) return
    this.chosen.custom = amount
    this.choose('custom', total)
  }

  /** Calculates the tip again. Has to be called whenever the bill may have changed. */
  reportTip(total: number) {
    const amount = toPlainAmount(this.amountOf(this.chosen.choice, total))
    if (amount === this.lastReported) return
    this.lastReported = amount
    this.onAmountChange(amount)
  }
}
