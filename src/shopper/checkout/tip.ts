import type { TipChoice } from '../../client/records/merchant'
import type { ChosenTip } from '../../models/cart-state'
import { amountText } from '../../tools/money'

/**
 * What the shopper gives on top. Her choice is written where it is given, so that it outlives every
 * screen. The checkout hears of each new amount: a share of the bill changes with the bill.
 */
export class Tip {
  private told?: string

  constructor(
    readonly chosen: ChosenTip,
    private readonly onSelect: (amount: string) => void,
  ) {}

  /** Stores name their levels as texts, too. */
  isChosen(choice: TipChoice): boolean {
    return String(choice) === String(this.chosen.choice)
  }

  get customAmount(): number {
    return this.chosen.custom ?? 0
  }

  amountOf(choice: TipChoice | undefined, total: number): number {
    if (choice === 'cash') return 0
    if (choice === 'custom') return this.customAmount
    return ((Number(choice) || 0) * total) / 100
  }

  choose(choice: TipChoice, total: number) {
    this.chosen.choice = choice
    this.setTotal(total)
  }

  /** An amount of her own. Nothing, and less than nothing, changes nothing. */
  chooseCustom(typed: string, total: number) {
    const amount = Number(amountText(typed))
    if (!(amount > 0)) return
    this.chosen.custom = amount
    this.choose('custom', total)
  }

  /** To be told whenever the bill may have changed. */
  setTotal(total: number) {
    const amount = amountText(this.amountOf(this.chosen.choice, total))
    if (amount === this.told) return
    this.told = amount
    this.onSelect(amount)
  }
}
