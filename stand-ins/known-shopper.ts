import { cardFromNonce } from './backend/answers/profile'
import type { Backend } from './backend/backend'
import { Customer } from './backend/state/customer'
import { HOME_ADDRESS, SHOPPER_JUNE } from './shoppers'

export const JUNES_EMAIL = 'june@example.com'

/** Creates an account for June at the backend, with an address and a card. */
export function addShopperJune(backend: Backend) {
  const { name, phone_number: phone, password } = SHOPPER_JUNE
  const june = new Customer({ name, email: JUNES_EMAIL, phone, password })
  const card = cardFromNonce('visa-4242-12-2041', new Date())
  Object.assign(card.info!, { cardholder_name: name, default: true })
  june.cards.push(card)
  june.addresses.push({
    ...HOME_ADDRESS,
    id: 'home',
    full_address: '12 Benefit Street, Providence, RI 02903',
    default: true,
    default_billing_address: true,
  })
  backend.database.customers.push(june)
  return june
}

/** Lets a customer also pay by invoice, or from a balance of 75 dollars. */
export function addPaymentMethods({ cards }: Customer) {
  const methods = [
    ['out_of_band', { card_type: 'OutOfBand' }],
    ['payment_credit', { card_type: 'PaymentCredit', meta_data: { current_balance: 75 } }],
  ] as const
  for (const [payment_gateway, info] of methods)
    cards.push({
      id: payment_gateway,
      payment_method_token: payment_gateway,
      payment_gateway,
      info,
    })
}
