import type { TipChoice } from '../../client/records/merchant'
import { amountText } from '../../tools/money'

/**
 * What the shopper gives on top. The checkout holds it, so that the choice outlives every screen, and
 * hears of each new amount: a share of the bill changes with the bill.
 */
export class Tip {
  /** The last amount of her own, in dollars. */
  custom = 0
  private told?: string

  constructor(
    public choice: TipChoice | undefined,
    private readonly onSelect: (amount: string) => void,
  ) {}

  /** Stores name their levels as texts, too. */
  isChosen(choice: TipChoice): boolean {
    return String(choice) === String(this.choice)
  }

  amountOf(choice: TipChoice | undefined, total: number): number {
    if (choice === 'cash') return 0
    if (choice === 'custom') return this.custom
    return ((Number(choice) || 0) * total) / 100
  }

  choose(choice: TipChoice, total: number) {
    this.choice = choice
    this.follow(total)
  }

  /** An amount of her own. Nothing, and less than nothing, changes nothing. */
  chooseCustom(typed: string, total: number) {
    const amount = Number(amountText(typed))
    if (!(amount > 0)) return
    this.custom = amount
    this.choose('custom', total)
  }

  /** To be told whenever the bill may have changed. */
  follow(total: number) {
    const amount = amountText(this.amountOf(this.choice, total))
    if (amount === this.told) return
    this.told = amount
    this.onSelect(amount)
  }
}
