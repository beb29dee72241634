/*
 * Draws a button for each kind of tip that the store allows, with its amount, and passes clicks on
 * to `Tip`, which holds the choice and works out the amounts. Percentages and cash are chosen
 * directly, while a custom tip first asks for an amount in a popup. After each drawing the tip is
 * reported again, because the total may have changed.
 */
import { Component } from 'preact'
import type { TipChoice, TipConfig } from '../../client/records/merchant'
import { openPopup } from '../../pieces/popup'
import { formatMoney } from '../../tools/money'
import type { Tip } from './tip'

interface TipSelectorProps {
  tip: Tip
  settings?: TipConfig
  /** The price of all products in the cart. A tip in percent is calculated from it. */
  total: number
}

/** Line of the bill on which the shopper chooses a tip. */
export class TipSelector extends Component<TipSelectorProps> {
  override componentDidMount() {
    this.props.tip.reportTip(this.props.total)
  }

  /**
   * This can't go round in circles when the report leads to another drawing: `Tip` stays silent if
   * the amount is the same as last time.
   */
  override componentDidUpdate() {
    this.props.tip.reportTip(this.props.total)
  }

  private readonly chooseCustomTip = async () => {
    const typed = await openTipDialog()
    // Read after the wait, since the total may have changed while the popup was open.
    const { tip, total } = this.props
    // Without a text, the earlier choice stays.
    if (typed) tip.chooseCustom(typed, total)
  }

  render({ tip, settings = {}, total }: TipSelectorProps) {
    // `sort` changes the array in place, so it gets a copy of the settings. Levels may be texts:
    // compared as such, "18" would come before "5".
    const levels = [...(settings.tip_levels ?? [])].sort((a, b) => Number(a) - Number(b))
    return (
      <div class="tip-options-container">
        <span>Tip</span>
        {/* biome-ignore lint/a11y/useSemanticElements: a fieldset draws a frame of its own */}
        <div class="order-type-bar" role="group" aria-label="Tip" translate={false}>
          {settings.allow_cash_tip && this.button('cash', 'Cash', 'Tip')}
          {levels.map(level =>
            this.button(level, `${level}%`, formatMoney(tip.amountOf(level, total))),
          )}
          {settings.allow_custom_tip &&
            this.button(
              'custom',
              'Custom',
              tip.isChosen('custom') ? formatMoney(tip.customAmount) : '$',
              this.chooseCustomTip,
            )}
        </div>
      </div>
    )
  }

  /**
   * `choose` is replaced only for the custom tip. The default reads the props at the click, so it
   * uses the total of that moment.
   */
  private button(
    choice: TipChoice,
    name: string,
    amount: string,
    choose: () => unknown = () => this.props.tip.choose(choice, this.props.total),
  ) {
    const isActive = this.props.tip.isChosen(choice)
    return (
      <button
        key={choice}
        type="button"
        class={isActive ? 'active' : ''}
        aria-pressed={isActive}
        onClick={() => void choose()}
      >
        {name}
        <span>{amount}</span>
      </button>
    )
  }
}

function openTipDialog(): Promise<string | undefined> {
  // Lives outside `message`, so the text survives another drawing of the popup. "Set" returns it,
  // which is an empty text if nothing was typed.
  let typed = ''
  return openPopup<string>({
    title: 'Enter Your Tip ($)',
    cssClass: 'profile-edit-popup',
    message: () => (
      <input
        class="pm-input"
        type="number"
        inputMode="decimal"
        min="0"
        step="0.01"
        aria-label="Your tip"
        placeholder="Your tip"
        data-autofocus
        value={typed}
        onInput={event => {
          typed = event.currentTarget.value
        }}
      />
    ),
    buttons: [
      { text: 'Cancel', type: 'button-stable pm-primary-alt-color' },
      { text: 'Set', type: 'button-pellmora-alt pm-primary-alt-background', onTap: () => typed },
    ],
  })
}
