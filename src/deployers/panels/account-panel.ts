import { pellmoraWidget } from '../../bridge/pellmora-widget'
import { inBackground } from '../../tools/in-background'
import { CustomerProfileWidget } from '../../widgets/customer-profile-widget'
import { type PanelDefinition, panelOf } from './panel-definition'
import { shareShopperWithWidgets } from './share-shopper-with-widgets'

/** The shopper's account, where she also signs in for all other panels. */
export const accountPanel: PanelDefinition<CustomerProfileWidget> = {
  id: 'pellmora-customer-profile',
  isAtEdge: true,
  pageView: ['customerProfile', 'profile'],

  createWidget: (element, onReady) => new CustomerProfileWidget(element, {}, onReady),

  onPlaced: shareShopperWithWidgets,

  connect(account, page) {
    account.on('customerLoggedOut', () => void pellmoraWidget.cart?.customerLoggedOut())
    account.on('initiateLogin', () => {
      panelOf('cart')?.close()
      page.open('customerProfile')
    })
    account.on('goBack', () => page.leavePanel('customerProfile'))
  },

  setStore(account, { firstDeployer }) {
    inBackground(account.setMerchant(firstDeployer.mainMerchant ?? firstDeployer.getMerchantId()))
    inBackground(account.setSignupMessage(firstDeployer.signupMessage ?? ''))
  },
}
