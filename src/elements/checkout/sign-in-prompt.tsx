import { Component, createRef } from 'preact'
import { pellmoraWidget } from '../../bridge/pellmora-widget'
import '../../bridge/side-panel'
import { recoverFocus } from '../../pieces/recover-focus'
import { runLater } from '../../view/run-later'
import { shopper } from '../services/shopper'
import { BusyButton } from './busy-button'

/** In ms: how long a tap on "Login / Sign Up" waits for the account panel, which can load after this button. */
const PANEL_TIMEOUT_MS = 5_000
const CHECK_INTERVAL_MS = 150

interface SignInPromptProps {
  className?: string
  /** Why the shopper should sign in. Empty if the page already says that. */
  reason?: string
}

/** The button opens the page's account panel, which closes after the sign-in. */
export class SignInPrompt extends Component<SignInPromptProps> {
  private readonly element = createRef<HTMLDivElement>()
  private wasTapped = false
  /** Until when a tap waits for the account panel, or 0 if no tap is waiting. */
  private waitsUntil = 0
  private stopWaiting = () => {}

  override componentWillUnmount() {
    this.stopWaiting()
    if (!this.wasTapped || !shopper.customer) return
    pellmoraWidget.customerProfileContainer?.close()
    // The panel returns the focus to the button that opened it, but that button is removed now. So the next
    // button gets the focus.
    const next = this.element.current?.parentElement
    setTimeout(() => recoverFocus(next?.querySelector('button')))
  }

  private readonly goToLogin = () => {
    this.wasTapped = true
    this.waitsUntil = Date.now() + PANEL_TIMEOUT_MS
    this.openPanel()
  }

  private readonly openPanel = () => {
    const { customerProfileContainer: panel, customerProfile } = pellmoraWidget
    // Waits until the panel has its widget, which shows the account's page.
    if (!customerProfile && Date.now() < this.waitsUntil) {
      this.stopWaiting = runLater(CHECK_INTERVAL_MS, this.openPanel)
      return
    }
    this.waitsUntil = 0
    panel?.open()
  }

  render({
    className = 'checkout-login',
    reason = 'Please sign in to continue',
  }: SignInPromptProps) {
    return (
      <div class={className} ref={this.element}>
        {reason && <p>{reason}</p>}
        <BusyButton class="pm-btn" isBusy={this.waitsUntil > 0} onClick={this.goToLogin}>
          Login / Sign Up
        </BusyButton>
      </div>
    )
  }
}
