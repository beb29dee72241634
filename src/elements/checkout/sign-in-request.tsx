import { Component, createRef } from 'preact'
import { pellmoraWidget } from '../../bridge/pellmora-widget'
import '../../bridge/side-panel'
import { catchFocus } from '../../pieces/catch-focus'
import { shopper } from '../services/shopper'

/** Shoppers sign in in the page's account panel, which gives way to the checkout then. */
export class SignInRequest extends Component {
  private readonly element = createRef<HTMLDivElement>()
  private hasAsked = false

  override componentWillUnmount() {
    if (!this.hasAsked || !shopper.customer) return
    pellmoraWidget.customerProfileContainer?.close()
    // Its button, where the focus would return to, is gone.
    const next = this.element.current?.parentElement
    setTimeout(() => catchFocus(next?.querySelector('button')))
  }

  private readonly goToLogin = () => {
    this.hasAsked = true
    pellmoraWidget.customerProfileContainer?.open()
  }

  render() {
    return (
      <div class="checkout-login" ref={this.element}>
        <p>Please sign in to continue</p>
        <button type="button" class="pm-btn" onClick={this.goToLogin}>
          Login / Sign Up
        </button>
      </div>
    )
  }
}
