/*
 * Describes the account's panel: its widget is created without settings and gets its store and
 * sign-up message through `setStore`. The listeners keep the cart in step, by logging it out too
 * or by closing it for a sign-in.
 */
import { pellmoraWidget } from '../../bridge/pellmora-widget'
import { inBackground } from '../../tools/in-background'
import { CustomerProfileWidget } from '../../widgets/customer-profile-widget'
import { type PanelDefinition, panelOf } from './panel-definition'
import { tellWidgetsWhoSignedIn } from './tell-widgets-who-signed-in'

/** The shopper's account. In this panel shoppers also sign in, for all other panels. */
export const accountPanel: PanelDefinition<CustomerProfileWidget> = {
  idPrefix: 'pellmora-customer-profile',
  opensAtPageEdge: true,
  analyticsPath: 'profile',

  createWidget: (element, onReady) => new CustomerProfileWidget(element, {}, onReady),

  onPlaced: tellWidgetsWhoSignedIn,

  addListeners(account, panels) {
    account.on('customerLoggedOut', () => void pellmoraWidget.cart?.customerLoggedOut())
    account.on('initiateLogin', () => {
      const cart = panelOf('cart')
      // This has to be read before `close()`, while `opened` still tells whether the cart was
      // showing. With the cart open, `replaced` is its panel; with it closed or absent,
      // `undefined`.
      const replaced = cart?.opened ? cart : undefined
      cart?.close()
      panels.open('customerProfile', replaced)
    })
    account.on('goBack', () => panels.leavePanel('customerProfile'))
  },

  setStore(account, { mainDeployer }) {
    inBackground(account.setMerchant(mainDeployer.mainMerchant ?? mainDeployer.getMerchantId()))
    inBackground(account.setSignupMessage(mainDeployer.signupMessage ?? ''))
  },
}
