import type { TipChoice } from '../../client/records/merchant'
import type { ChosenTip } from '../../models/cart-state'
import { toBackendAmount } from '../../tools/money'

/**
 * The shopper's tip. The caller keeps the object `chosenTip`, so that the choice is still there after the
 * screen has closed. `onAmountChange` is called with each new amount, like "3.60". A tip in percent changes
 * whenever the bill changes.
 */
export class Tip {
  /** The amount with which `onAmountChange` was called last. */
  private lastReported?: string

  constructor(
    readonly chosenTip: ChosenTip,
    private readonly onAmountChange: (amount: string) => void,
  ) {}

  /** Whether the shopper has chosen this button: a percentage like 18, "cash" or "custom". */
  isChosen(choice: TipChoice): boolean {
    // Some stores' settings have the percentages as texts.
    return String(choice) === String(this.chosenTip.choice)
  }

  /** The amount that the shopper has typed. */
  get customAmount(): number {
    return this.chosenTip.custom ?? 0
  }

  /** The tip in dollars for one of the buttons. `billAmount` is the bill without the tip. */
  amountOf(choice: TipChoice | undefined, billAmount: number): number {
    if (choice === 'cash') return 0
    if (choice === 'custom') return this.customAmount
    return ((Number(choice) || 0) * billAmount) / 100
  }

  choose(choice: TipChoice, billAmount: number) {
    this.chosenTip.choice = choice
    this.reportTip(billAmount)
  }

  /** Chooses an amount that the shopper has typed. Ignores a text that isn't a positive amount. */
  chooseCustom(typed: string, billAmount: number) {
    const amount = Number(toBackendAmount(typed))
    if (!(amount > 0)) return
    this.chosenTip.custom = amount
    this.choose('custom', billAmount)
  }

  /** Calculates the tip, and reports a new amount. Has to be called whenever the bill may have changed. */
  reportTip(billAmount: number) {
    const amount = toBackendAmount(this.amountOf(this.chosenTip.choice, billAmount))
    if (amount === this.lastReported) return
    this.lastReported = amount
    this.onAmountChange(amount)
  }
}
