import { pellmoraWidget } from '../../bridge/pellmora-widget'
import { inBackground } from '../../tools/in-background'
import { CustomerProfileWidget } from '../../widgets/customer-profile-widget'
import { type PanelDefinition, panelOf } from './panel-definition'
import { shareShopperWithWidgets } from './share-shopper-with-widgets'

/** The shopper's account. In this panel shoppers also sign in, for all other panels. */
export const accountPanel: PanelDefinition<CustomerProfileWidget> = {
  id: 'pellmora-customer-profile',
  isAtPageEdge: true,
  trackedPath: 'profile',

  createWidget: (element, onReady) => new CustomerProfileWidget(element, {}, onReady),

  onPlaced: shareShopperWithWidgets,

  connect(account, panels) {
    account.on('customerLoggedOut', () => void pellmoraWidget.cart?.customerLoggedOut())
    account.on('initiateLogin', () => {
      panelOf('cart')?.close()
      panels.open('customerProfile')
    })
    account.on('goBack', () => panels.leavePanel('customerProfile'))
  },

  setStore(account, { firstDeployer }) {
    inBackground(account.setMerchant(firstDeployer.mainMerchant ?? firstDeployer.getMerchantId()))
    inBackground(account.setSignupMessage(firstDeployer.signupMessage ?? ''))
  },
}
