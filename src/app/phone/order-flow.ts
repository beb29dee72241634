import { WidgetEndpoint } from '../../bridge/widget-endpoint'
import { customerService } from '../../shopper/customer-service'
import { inBackground } from '../../tools/in-background'
import { lazyService } from '../../tools/lazy-service'
import { settings } from '../../tools/settings'
import type { CartHost } from '../cart-host'
import { ShellState } from '../shell-state'
import { appRouter } from './app-router'
import { productsNavigation } from './browse/products-navigation'
import { appConfig } from './config/app-config-service'
import { getCardActions } from './device/card-actions'
import { openStoreComparison } from './many-stores/late-store-screens'
import { shareService } from './share/share-service'

/** What cart and checkout do differently in the phone app than on merchants' sites. */
const createCartHost = (): CartHost => ({
  customerService: customerService(),
  cardActions: getCardActions(),
  router: appRouter(),
  sourceURL: `app://${settings.bundleId}`,
  hasBackButton: true,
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
  // No sign-in opens here, because `goOn` opens a screen that sends guests to the sign-in itself.
  askToSignIn: goOn => goOn(),
  reloadShopper: id => inBackground(customerService().getMerchantRelatedInfo({ id })),
  returnToShop: () => inBackground(appRouter().go('core.views')),
  // These calls are for a merchant's page, and the app isn't on such a page.
  notifySiteOfNavigation() {},
  notifySiteOfSale() {},
  notifySiteOfSubscription() {},
})

/**
 * The object that all screens from the cart to the confirmation share. It has the cart and the shopper, and
 * opens the next screen.
 */
export const orderFlow = lazyService(
  () => new ShellState(new WidgetEndpoint('Cart', true), createCartHost()),
)
