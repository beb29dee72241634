import { pellmoraWidget } from '../../bridge/pellmora-widget'
import { unheard } from '../../tools/unheard'
import { CustomerProfileWidget } from '../../widgets/customer-profile-widget'
import { followShopper } from './follow-shopper'
import { type PanelPlan, panelOf } from './panel-plan'

/** Here shoppers sign in, for the other panels as well. */
export const accountPanel: PanelPlan<CustomerProfileWidget> = {
  id: 'pellmora-customer-profile',
  isAtEdge: true,
  view: ['customerProfile', 'profile'],

  place: (element, onReady) => new CustomerProfileWidget(element, {}, onReady),

  found: followShopper,

  connect(account, page) {
    account.on('customerLoggedOut', () => void pellmoraWidget.cart?.customerLoggedOut())
    account.on('initiateLogin', () => {
      panelOf('cart')?.close()
      page.open('customerProfile')
    })
    account.on('goBack', () => page.leadBack('customerProfile'))
  },

  tellStore(account, { host }) {
    unheard(account.setMerchant(host.mainMerchant ?? host.getMerchantId()))
    unheard(account.setSignupMessage(host.signupMessage ?? ''))
  },
}
