/*
 * Defines a small page that keeps a case of wine for the shopper and registers it under the widget
 * name "pellmora-kept-case". Once the page has loaded, showPage receives that table and the
 * element. Pressing the button uses the customer already known or starts a login first, and the
 * outcome goes into the text that the view shows.
 */
import './hear-answers'
import { initiateLogin } from '../../../src/account/login-or-register'
import { whenPageLoaded } from '../../../src/bridge/page-loaded'
import { BaseWidgetController } from '../../../src/common/base-widget-controller'
import { showPage } from '../../../src/common/show-page'
import { customerStore } from '../../../src/models/customer-store'
import { PROVIDENCE } from '../../backend/shop/stores'

/** A page that sells something itself: it stands in for the store's events and gift cards. */
class KeptCase extends BaseWidgetController<'Events'> {
  private answer = ''

  override start() {
    super.start()
    customerStore()
    this.notifyReady()
  }

  override view() {
    // Undefined shows "…", while another empty value such as null shows "Who are you?".
    const customer = customerStore().getCustomer()
    return (
      <div class="pm-stack">
        <h1>A mixed case, kept for you</h1>
        <p class="pm-note">
          {customer === undefined ? '…' : customer ? `You are ${customer.name}.` : 'Who are you?'}
        </p>
        <button type="button" class="button-pellmora-alt" onClick={() => this.keep()}>
          Keep it for me
        </button>
        <p>{this.answer}</p>
      </div>
    )
  }

  private async keep() {
    try {
      // The login starts only if there is no customer yet. If it rejects, the catch below sets the
      // refusal text.
      const { name } = customerStore().getCustomer() ?? (await initiateLogin(PROVIDENCE))
      this.answer = `Kept for ${name}.`
    } catch {
      this.answer = 'It stays on the shelf.'
    }
  }
}

const pages = { 'pellmora-kept-case': { Events: KeptCase } }
whenPageLoaded(element => showPage(pages, element))
