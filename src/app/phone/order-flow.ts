import { WidgetEndpoint } from '../../bridge/widget-endpoint'
import { customerService } from '../../shopper/customer-service'
import { inBackground } from '../../tools/in-background'
import { service } from '../../tools/service'
import { settings } from '../../tools/settings'
import type { CartHost } from '../cart-host'
import { ShellState } from '../shell-state'
import { productsNavigation } from './browse/products-navigation'
import { appConfig } from './config/app-config-service'
import { getPaymentActions } from './device/payment-actions'
import { openStoreComparison } from './many-stores/late-stores'
import { appNavigation } from './phone-states'
import { shareService } from './share/share-service'

/** What cart and checkout do differently in the phone app than on merchants' sites. */
const createCartHost = (): CartHost => ({
  customerService: customerService(),
  paymentActions: getPaymentActions(),
  states: appNavigation(),
  sourceURL: `app://${settings.bundleId}`,
  headerLeadsBack: true,
  get isIdentifyingShopper() {
    return customerService().signInStatus() === 'unknown'
  },
  openProduct: product => inBackground(productsNavigation().openProduct(product)),
  get recommendShop() {
    return shareService().isPluginAvaliable()
      ? () => inBackground(shareService().social())
      : undefined
  },
  get changeStore() {
    return appConfig().getParam('storeIds') && (() => inBackground(openStoreComparison()))
  },
  // `goOn` opens a screen that itself sends guests to the sign-in.
  askToSignIn: goOn => goOn(),
  reloadShopper: id => inBackground(customerService().getMerchantRelatedInfo({ id })),
  returnToShop: () => inBackground(appNavigation().go('core.views')),
  // The app has no merchant's page around it.
  notifySiteOfNavigation() {},
  notifySiteOfSale() {},
  notifySiteOfSubscription() {},
})

/** The cart, and what the screens from the cart to an order share. */
export const orderFlow = service(
  () => new ShellState(new WidgetEndpoint('Cart', true), createCartHost()),
)
