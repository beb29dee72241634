import { Component } from 'preact'
import { pellmoraWidget } from '../../bridge/pellmora-widget'
import '../../bridge/side-panel'
import { shopper } from '../services/shopper'

/** Shoppers sign in in the page's account panel, which gives way to the checkout then. */
export class SignInRequest extends Component {
  private hasAsked = false

  override componentWillUnmount() {
    if (this.hasAsked && shopper.customer) pellmoraWidget.customerProfileContainer?.close()
  }

  private readonly goToLogin = () => {
    this.hasAsked = true
    pellmoraWidget.customerProfileContainer?.open()
  }

  render() {
    return (
      <div class="checkout-login">
        <p>Please sign in to continue</p>
        <button type="button" class="pm-btn" onClick={this.goToLogin}>
          Login / Sign Up
        </button>
      </div>
    )
  }
}
