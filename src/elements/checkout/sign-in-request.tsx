import { Component, createRef } from 'preact'
import { pellmoraWidget } from '../../bridge/pellmora-widget'
import '../../bridge/side-panel'
import { recoverFocus } from '../../pieces/recover-focus'
import { runLater } from '../../view/run-later'
import { shopper } from '../services/shopper'
import { BusyButton } from './busy-button'

/** In ms. The account comes after the page; some pages have none. */
const PATIENCE = 5_000
const LOOK_EVERY = 150

interface SignInRequestProps {
  /** Its look, where it stands beside other buttons. */
  css?: string
  /** Why; empty where that is said already. */
  reason?: string
}

/** Shoppers sign in in the page's account panel, which gives way to the checkout then. */
export class SignInRequest extends Component<SignInRequestProps> {
  private readonly element = createRef<HTMLDivElement>()
  private hasAsked = false
  /** Until when a tap is remembered for a panel that is not there yet; 0 for none. */
  private waitsUntil = 0
  private stopWaiting = () => {}

  override componentWillUnmount() {
    this.stopWaiting()
    if (!this.hasAsked || !shopper.customer) return
    pellmoraWidget.customerProfileContainer?.close()
    // Its button, where the focus would return to, is gone.
    const next = this.element.current?.parentElement
    setTimeout(() => recoverFocus(next?.querySelector('button')))
  }

  private readonly goToLogin = () => {
    this.hasAsked = true
    this.waitsUntil = Date.now() + PATIENCE
    this.openPanel()
  }

  private readonly openPanel = () => {
    const { customerProfileContainer: panel, customerProfile } = pellmoraWidget
    // Before its page stands in it, a panel closes again by itself.
    if (!customerProfile && Date.now() < this.waitsUntil) {
      this.stopWaiting = runLater(LOOK_EVERY, this.openPanel)
      return
    }
    this.waitsUntil = 0
    panel?.open()
  }

  render({ css = 'checkout-login', reason = 'Please sign in to continue' }: SignInRequestProps) {
    return (
      <div class={css} ref={this.element}>
        {reason && <p>{reason}</p>}
        <BusyButton class="pm-btn" isBusy={this.waitsUntil > 0} onClick={this.goToLogin}>
          Login / Sign Up
        </BusyButton>
      </div>
    )
  }
}
