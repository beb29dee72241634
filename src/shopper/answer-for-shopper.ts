import { register } from '../bridge/remote-function'
import type { Customer } from '../models/customer'
import { customerService } from './customer-service'
import { paymentService } from './payment-service'

/** For the window that owns the shopper: makes what others ask for in her name, and says who she is. */
export function answerForShopper() {
  const shopper = customerService()
  const payment = paymentService()
  shopper.answerOthers()

  register('Customer_CustomerCreditCardAdded', async ({ data }) => {
    if (data) payment.cardAdded(data)
  })

  register('Customer_dispatchAction', async request => {
    const { action_name, action_params } = request
    switch (action_name) {
      case 'reloadMerchantData':
        void shopper.getMerchantRelatedInfo(action_params)
        return
      case 'addDeliveryAddress':
        return shopper.addDeliveryAddress(signedIn(), action_params.address, action_params.params)
      case 'addCreditCard':
        return payment.addCreditCard(signedIn(), action_params.nonce)
      case 'changePhoneNumber':
        return shopper.changePhoneNumber(signedIn(), action_params.number)
      default:
        console.error('Received an unknown cart action: ', request)
    }
  })
}

/** The other window may not have heard yet that nobody is. */
export function signedIn(): Customer {
  const customer = customerService().getCustomer()
  if (customer && customerService().loggedIn()) return customer
  throw new Error('Please sign in first.')
}
