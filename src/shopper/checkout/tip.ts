import type { TipChoice } from '../../client/records/merchant'
import type { ChosenTip } from '../../models/cart-state'
import { toBackendAmount } from '../../tools/money'

/**
 * The shopper's tip. The caller keeps the object `chosenTip`, so that the choice is still there after the
 * screen has closed. `onAmountChange` is called with each new amount, like "3.60".
 */
export class Tip {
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

  /** The tip in dollars for one of the buttons. `subTotal` is the price of all products in the cart. */
  amountOf(choice: TipChoice | undefined, subTotal: number): number {
    if (choice === 'cash') return 0
    if (choice === 'custom') return this.customAmount
    return ((Number(choice) || 0) * subTotal) / 100
  }

  choose(choice: TipChoice, subTotal: number) {
    this.chosenTip.choice = choice
    this.reportTip(subTotal)
  }

  /** Chooses an amount that the shopper has typed. Ignores a text that isn't a positive amount. */
  chooseCustom(typed: string, subTotal: number) {
    const amount = Number(toBackendAmount(typed))
    if (!(amount > 0)) return
    this.chosenTip.custom = amount
    this.choose('custom', subTotal)
  }

  /** Has to be called whenever `subTotal` may have changed, because a tip in percent then changes, too. */
  reportTip(subTotal: number) {
    const amount = toBackendAmount(this.amountOf(this.chosenTip.choice, subTotal))
    if (amount === this.lastReported) return
    this.lastReported = amount
    this.onAmountChange(amount)
  }
}
