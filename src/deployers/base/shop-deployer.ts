import type { SubscriptionSuccessData, TransactionSuccessData } from '../../bridge/cart-calls'
import { isUnderPellmoraHosting } from '../../bridge/page/pellmora-hosting'
import type { ProductRecord } from '../../client/records/product'
import type { CartWidget } from '../../widgets/cart-widget'
import type { CustomerProfileWidget } from '../../widgets/customer-profile-widget'
import { type EventLink, findLinkedEvent } from '../../widgets/linked-event'
import { shopLink } from '../links/shop-link'
import type { PanelName } from '../panels/panel-definition'
import { popUpNames } from '../panels/preload-pop-ups'
import { sidePanels } from '../panels/side-panels'
import { addPanelSlots } from '../panels/slots'
import { type MerchantCallback, runMerchantCallback } from './merchant-callback'
import { PageDeployer } from './page-deployer'

/**
 * Places products on a merchant's page, and panels like the cart and the account. Merchants' code can set
 * callbacks for what shoppers do there.
 */
export abstract class ShopDeployer extends PageDeployer {
  // These are callbacks of merchants' code, and not methods: `onGoToCheckout(callback)` sets `goToCheckout`.
  goToCheckout?: MerchantCallback
  goToPayment?: MerchantCallback
  addToCart?: MerchantCallback<ProductRecord>
  removeFromCart?: MerchantCallback<ProductRecord>
  transactionSuccessCallback?: MerchantCallback<TransactionSuccessData>
  subscriptionSuccess?: MerchantCallback<SubscriptionSuccessData>
  cartReadyCallback?: MerchantCallback<CartWidget>
  customerProfileReadyCallback?: MerchantCallback<CustomerProfileWidget>

  readonly onGoToCheckout = this.setterOf('goToCheckout')
  readonly onGoToPayment = this.setterOf('goToPayment')
  readonly onAddToCart = this.setterOf('addToCart')
  readonly onRemoveFromCart = this.setterOf('removeFromCart')
  readonly onTransactionSuccess = this.setterOf('transactionSuccessCallback')
  readonly onSubscriptionSuccess = this.setterOf('subscriptionSuccess')
  readonly onCartReady = this.setterOf('cartReadyCallback')
  readonly onCustomerProfileReady = this.setterOf('customerProfileReadyCallback')

  /** Runs the callback that merchants' code has set for a message of the cart. */
  onPanelMessage(panel: PanelName, message: string, data: unknown) {
    if (panel !== 'cart') return
    const callbackName = message === 'transactionSuccess' ? 'transactionSuccessCallback' : message
    void runMerchantCallback(
      this[callbackName as 'goToPayment'] as MerchantCallback<unknown> | undefined,
      data,
    )
  }

  /** Finds the store's event, like a tasting, that the page's address names. */
  protected findEventInUrl() {
    return findLinkedEvent(this.getMerchantId(), this.siteStoreIds)
  }

  /**
   * Shows an event in a panel over the page. Sites that we host have a page for events: there the event opens
   * on that page.
   */
  protected async openEvent(event: EventLink) {
    if (!isUnderPellmoraHosting()) return sidePanels().showEvent(event)
    const storeId = event.isStoreGuessed ? undefined : this.storeIdForLink(event.merchantId)
    const address = shopLink('/events', { 'event-id': event.id, 'merchant-id': storeId })
    // If this page's address names the event, the events' page replaces this page in the browser's history. A
    // step back would otherwise only open the event again.
    if (this.findEventInUrl()) location.replace(address)
    else location.assign(address)
  }

  /** Adds empty elements to the page, in which the panels are placed later. */
  protected addAllPanelSlots(blockId: string, otherPanels: readonly PanelName[] = []) {
    addPanelSlots(blockId, ['cart', 'customerProfile', ...otherPanels, ...popUpNames()])
  }

  /** Resolves once the cart's page has loaded, and calls the merchant's callback for that. */
  protected async placeCartPanel() {
    const cart = await sidePanels().place('cart', this)
    this.trackReady('cart')
    void runMerchantCallback(this.cartReadyCallback, cart)
  }

  protected async placeAccountPanel() {
    const account = await sidePanels().place('customerProfile', this)
    this.trackReady('customerProfile')
    void runMerchantCallback(this.customerProfileReadyCallback, account)
  }
}
