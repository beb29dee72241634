/*
 * Shows a list of tastings and a page for each, from which a ticket can be bought. The router's
 * views read the controller's two fields, which calls between the widget and the merchant's page
 * fill in: one call from the merchant's page allows selling, and one call to it starts the
 * checkout and brings an answer back.
 */
import { whenPageLoaded } from '../../../src/bridge/page-loaded'
import { actionsService } from '../../../src/common/actions-service'
import { BaseWidgetController } from '../../../src/common/base-widget-controller'
import { showPage } from '../../../src/common/show-page'
import { Outlet } from '../../../src/view/outlet'
import { Router } from '../../../src/view/router'

/**
 * A small widget page that lists tastings and sells their tickets. Tests in a browser use it to try the
 * calls between a widget's page and a merchant's page.
 */
class TastingPage extends BaseWidgetController<'Events'> {
  /**
   * Stays false until the merchant's page says otherwise, so the buy button starts out disabled.
   */
  canSell = false
  checkoutAnswer = ''

  override readonly router = new Router({
    widget: {
      url: '/widget/:merchant_id',
      // Only the id's last character is shown: an id ending in 801 gives "Store 1".
      view: ({ merchant_id }: { merchant_id: string }) => (
        <>
          <h1 class="pm-primary-color">Store {merchant_id.slice(-1)}</h1>
          <Outlet />
        </>
      ),
    },
    'widget.events': {
      url: '/events',
      // The name doubles as the event's id: a click on Rioja opens the event page with `event_id`
      // "Rioja", and buying there sends that same id.
      view: () =>
        ['Rioja', 'Sherry'].map(name => (
          <button type="button" onClick={() => this.router.go('widget.event', { event_id: name })}>
            {name}
          </button>
        )),
    },
    'widget.event': {
      url: '/event/:event_id',
      view: ({ event_id }: { event_id: string }) => (
        <>
          <h2>An evening with {event_id}</h2>
          <button type="button" disabled={!this.canSell} onClick={() => this.buy(event_id)}>
            Buy a ticket
          </button>
          <button type="button" onClick={() => this.router.go('widget.events')}>
            All evenings
          </button>
          <button type="button" onClick={() => actionsService().performAction('go_to_page')}>
            Leave
          </button>
          <p>{this.checkoutAnswer}</p>
        </>
      ),
    },
  })

  override start() {
    super.start()
    this.registerCall('canUseExternalCheckout', async allowed => {
      this.canSell = allowed
    })
    // Comes after the registration, so that a merchant's page that calls as soon as it hears this
    // finds the handler in place.
    this.notifyReady()
  }

  private async buy(id: string) {
    // `String` makes any answer visible, so true appears as "true". If the call rejects, the
    // previous text stays.
    this.checkoutAnswer = String(await this.makeCall('goToCheckout', { event: { id } }))
  }
}

const pages = { 'pellmora-tasting-table': { Events: TastingPage } }
whenPageLoaded(element => showPage(pages, element))
