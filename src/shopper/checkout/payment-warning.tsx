import { tracker } from '../../bridge/analytics/analytics-dispatcher'
import { openPopup } from '../../pieces/popup'
import { whenUninterrupted } from '../../pieces/when-uninterrupted'
import { Markup } from '../../view/markup'

/** A way out of what is wrong with an order. */
export interface WarningChoice {
  /** Markup. */
  text: string
  icon: string
  /** Without it the way is closed, and not shown. */
  action?(): void
}

/**
 * Warns of an order that can't go out as it is, and offers the ways in which it could. All texts are
 * markup. Returns what takes the warning back, also while it shows.
 */
export function openPaymentWarning(
  ways: readonly WarningChoice[],
  title: string,
  subtitle: string,
  warning: string,
  viewId: string,
  after?: number,
) {
  const open = ways.filter(({ action }) => action)
  const show = async () => {
    tracker().trackView(viewId, viewId)
    const chosen = await openPopup<WarningChoice>({
      title,
      css: 'payment-popup',
      closesOnOutsideTap: true,
      closeLabel: 'close-minimum-warning',
      message: answer => {
        takeBack = answer
        return (
          <>
            <Markup text={warning} />
            <p class="pm-note">
              <Markup text={subtitle} />
            </p>
            <div class="payment-popup-ways">
              {open.map((way, place) => (
                <>
                  {place > 0 && <span class="hr-sect">Or</span>}
                  <button type="button" class="button-pellmora-outline" onClick={() => answer(way)}>
                    <i class={`fa ${way.icon}`} /> <Markup text={way.text} />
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
  let takeBack = whenUninterrupted(show, after)
  return () => takeBack()
}
