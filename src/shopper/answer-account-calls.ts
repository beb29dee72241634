import { register } from '../bridge/remote-function'
import type { Customer } from '../models/customer'
import { customerService } from './customer-service'

/** Loads late in the phone app, where most visits need no new card. */
const loadPaymentService = async () => (await import('./payment-service')).paymentService()

/**
 * Lets other windows ask who is signed in, and change the shopper's addresses, cards and phone number. Must
 * run only in the window with the shopper's account.
 */
export function answerAccountCalls() {
  const shopper = customerService()
  shopper.answerGetCustomer()

  register('Customer_CustomerCreditCardAdded', async ({ data }) => {
    if (data) (await loadPaymentService()).takeCardAddedElsewhere(data)
  })

  register('Customer_dispatchAction', async request => {
    const { action_name, action_params } = request
    switch (action_name) {
      case 'reloadMerchantData':
        void shopper.getMerchantRelatedInfo(action_params)
        return
      case 'addDeliveryAddress':
        return shopper.addDeliveryAddress(
          requireCustomer(),
          action_params.address,
          action_params.params,
        )
      case 'addCreditCard':
        return (await loadPaymentService()).addCreditCard(requireCustomer(), action_params.nonce)
      case 'changePhoneNumber':
        return shopper.changePhoneNumber(requireCustomer(), action_params.number)
      default:
        console.error('Received an unknown cart action: ', request)
    }
  })
}

/**
 * Returns the signed-in customer, or throws an error if nobody is signed in. Another window may send a change
 * just after the shopper has signed out.
 */
export function requireCustomer(): Customer {
  const customer = customerService().getCustomer()
  if (customer && customerService().loggedIn()) return customer
  throw new Error('Please sign in first.')
}
