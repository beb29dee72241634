import { pellmoraWidget } from '../../bridge/pellmora-widget'
import { inBackground } from '../../tools/in-background'
import { CustomerProfileWidget } from '../../widgets/customer-profile-widget'
import { type PanelPlan, panelOf } from './panel-plan'
import { shareShopperWithWidgets } from './share-shopper-with-widgets'

/** The shopper's account, where she also signs in for all other panels. */
export const accountPanel: PanelPlan<CustomerProfileWidget> = {
  id: 'pellmora-customer-profile',
  isAtEdge: true,
  trackedView: ['customerProfile', 'profile'],

  place: (element, onReady) => new CustomerProfileWidget(element, {}, onReady),

  onPresent: shareShopperWithWidgets,

  connect(account, page) {
    account.on('customerLoggedOut', () => void pellmoraWidget.cart?.customerLoggedOut())
    account.on('initiateLogin', () => {
      panelOf('cart')?.close()
      page.open('customerProfile')
    })
    account.on('goBack', () => page.closeAndGoBack('customerProfile'))
  },

  setStore(account, { host }) {
    inBackground(account.setMerchant(host.mainMerchant ?? host.getMerchantId()))
    inBackground(account.setSignupMessage(host.signupMessage ?? ''))
  },
}
