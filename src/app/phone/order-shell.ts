import { WidgetEnd } from '../../bridge/widget-end'
import { customerService } from '../../shopper/customer-service'
import { service } from '../../tools/service'
import { settings } from '../../tools/settings'
import { unheard } from '../../tools/unheard'
import { ShellState } from '../shell-state'
import type { Surroundings } from '../surroundings'
import { productsNavigation } from './browse/products-navigation'
import { appConfig } from './config/app-config-service'
import { phonePayments } from './device/phone-payments'
import { changeStore } from './many-stores/late-stores'
import { phoneStates } from './phone-states'
import { share } from './share/share'

/** The way to an order is the same as on merchants' sites, but for this. */
const inTheApp = (): Surroundings => ({
  customers: customerService(),
  payments: phonePayments(),
  states: phoneStates(),
  sourceURL: `app://${settings.bundleId}`,
  headerLeadsBack: true,
  get isStarting() {
    return customerService().whoIsIt() === 'not known yet'
  },
  openProduct: product => unheard(productsNavigation().openProduct(product)),
  get shareOrder() {
    return share().isPluginAvaliable() ? () => unheard(share().social()) : undefined
  },
  get changeStore() {
    return appConfig().getParam('storeIds') && (() => unheard(changeStore()))
  },
  // Whoever is nobody yet signs in on the way there.
  signIn: goal => goal(),
  reloadShopper: id => unheard(customerService().getMerchantRelatedInfo({ id })),
  leave: () => unheard(phoneStates().go('core.views')),
  // There is no page around the app that would hear it.
  tell() {},
  tellOfSale() {},
  tellOfSubscription() {},
})

/** The app's cart, and what leads from there to an order. */
export const orderShell = service(() => new ShellState(new WidgetEnd('Cart', true), inTheApp()))
