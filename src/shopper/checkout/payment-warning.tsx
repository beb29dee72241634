import { tracker } from '../../bridge/analytics/analytics-dispatcher'
import { openPopup } from '../../pieces/popup'
import { showWithoutInterrupting } from '../../pieces/show-without-interrupting'
import type { PublicText } from '../../tools/public-text'
import { Markup } from '../../view/markup'

/** A button in the warning that an order can't be placed yet, like "Select an address". */
export interface WarningChoice {
  text: string
  icon: string
  /** Called after a tap on the button. Without this function, there is no button. */
  action?(): void
}

/**
 * Warns that an order can't be placed yet, for example without an address, and shows a button for each
 * choice. The warning opens after `delayMs`, but not while the shopper is typing. Returns a function that
 * closes the warning, or keeps it from opening. All texts except the title can contain HTML.
 */
export function openPaymentWarning(
  choices: readonly WarningChoice[],
  title: string,
  subtitle: string,
  warning: string,
  viewId: string,
  delayMs?: number,
) {
  const available = choices.filter(({ action }) => action)
  const show = async () => {
    tracker().trackView(viewId as PublicText, viewId as PublicText)
    const chosen = await openPopup<WarningChoice>({
      title,
      cssClass: 'payment-popup',
      closesOnOutsideTap: true,
      closeLabel: 'close-minimum-warning',
      message: answer => {
        close = answer
        return (
          <>
            <Markup text={warning} />
            <p class="pm-note">
              <Markup text={subtitle} />
            </p>
            <div class="payment-popup-ways">
              {available.map((choice, index) => (
                <>
                  {index > 0 && <span class="hr-sect">Or</span>}
                  <button
                    type="button"
                    class="button-pellmora-outline"
                    onClick={() => answer(choice)}
                  >
                    <i class={`fa ${choice.icon}`} /> <Markup text={choice.text} />
                  </button>
                </>
              ))}
            </div>
          </>
        )
      },
    })
    chosen?.action?.()
  }
  let close = showWithoutInterrupting(show, delayMs)
  return () => close()
}
