import type { AddressRecord } from '../../client/records/address'
import type { ShippingOption } from '../../client/records/order'
import { type CustomerPaymentFields, chosenPaymentText } from '../../models/card-texts'
import { isBlank } from '../../tools/is-blank'
import { formatMoney } from '../../tools/money'
import { addressService } from '../address-service'

/** The shopper's data that an order needs. */
export type OrderingCustomer = CustomerPaymentFields & {
  phone_number?: string
  default_address?: AddressRecord
  billing_address?: AddressRecord
}

/** The shopper's answers at the checkout so far, and what decides which questions the checkout asks. */
export interface CheckoutFormAnswers {
  customer: OrderingCustomer
  /** Whether the order is delivered or shipped to an address. */
  showAddress?: boolean
  /** "Deliver" or "Ship", for the question "Deliver to" or "Ship to". */
  addressPrefix?: string
  shippingOptions?: readonly ShippingOption[]
  shippingOption?: Partial<ShippingOption>
}

export type CheckoutQuestion = 'address' | 'shipping' | 'phone' | 'payment' | 'billing'

/** The questions of the checkout, from the top of the screen to the bottom. */
const QUESTIONS: Record<
  CheckoutQuestion,
  {
    title(answers: CheckoutFormAnswers): string
    isMissing(answers: CheckoutFormAnswers): boolean
    missingMessage: string
  }
> = {
  address: {
    title: ({ addressPrefix }) => `${addressPrefix ?? ''} to`.trim(),
    isMissing: ({ showAddress, customer }) =>
      Boolean(showAddress) && addressService.addressCheck(customer.default_address),
    missingMessage: 'Please enter your delivery address',
  },
  shipping: {
    title: () => 'Shipping Method',
    isMissing: answers => needsShippingMethod(answers) && !answers.shippingOption?.code,
    missingMessage: 'Please select a shipping method',
  },
  phone: {
    title: () => 'Phone',
    isMissing: ({ customer }) => !customer.phone_number,
    missingMessage: 'Please enter your phone number',
  },
  payment: {
    title: () => 'Payment',
    isMissing: ({ customer }) => !chosenPaymentText(customer),
    missingMessage: 'Please enter your credit card',
  },
  billing: {
    title: () => 'Billing Address',
    isMissing: ({ customer }) => addressService.addressCheck(customer.billing_address),
    missingMessage: 'Please enter your billing address',
  },
}

export function needsShippingMethod({
  showAddress,
  shippingOptions,
}: CheckoutFormAnswers): boolean {
  return Boolean(showAddress) && !isBlank(shippingOptions)
}

export function questionTitle(question: CheckoutQuestion, answers: CheckoutFormAnswers): string {
  return QUESTIONS[question].title(answers)
}

export function getMissingAnswers(answers: CheckoutFormAnswers): CheckoutQuestion[] {
  const questions = Object.keys(QUESTIONS) as CheckoutQuestion[]
  return questions.filter(question => QUESTIONS[question].isMissing(answers))
}

/** If several answers are missing, analytics gets only the message for the first of them in this list. */
const ANALYTICS_SEQUENCE: readonly CheckoutQuestion[] = [
  'address',
  'billing',
  'payment',
  'phone',
  'shipping',
]

export function getMissingAnswerMessage(answers: CheckoutFormAnswers): string | undefined {
  const missing = getMissingAnswers(answers)
  const first = ANALYTICS_SEQUENCE.find(question => missing.includes(question))
  return first && QUESTIONS[first].missingMessage
}

/** The second line of an address: "Providence, RI, 02906 #3B". */
export function cityLine({ city, state, zipcode, apt }: AddressRecord): string {
  const place = [city, state, zipcode].filter(Boolean).join(', ')
  return apt ? `${place} #${apt}` : place
}

/** A shipping method with its price: "Ground, 3 to 5 days - $14.95". */
export function shippingText({ pretty_name, amount }: Partial<ShippingOption>): string {
  return [pretty_name, formatMoney(amount)].filter(Boolean).join(' - ')
}
