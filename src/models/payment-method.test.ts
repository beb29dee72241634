/*
 * Checks how payment methods from both record forms are shown, and that a method rebuilt from its
 * bare fields behaves like the one it was copied from.
 */
import { expect, test } from 'vitest'
import { PaymentMethod } from './payment-method'

const info = { last_4: '4242', expiration_month: '04', expiration_year: '2027' }
/**
 * Gateway and card type vary separately, so a row can pair a Visa with the gateway of invoices.
 * Such a pair is not an invoice, and keeps its expiry date.
 */
const createPaymentMethod = (payment_gateway: string, card_type: string) =>
  new PaymentMethod({
    payment_method_token: 't',
    payment_gateway,
    info: { ...info, card_type, meta_data: { current_balance: 12.5 } },
  })

// An invoice with last digits shows its name only in the long form. "Wallet" has no digits, so
// both forms fall back to its card type.
test.each([
  ['a card', createPaymentMethod('braintree', 'Visa'), '**** **** **** 4242', '****4242', '04/27'],
  [
    'an older card',
    new PaymentMethod({ token: 't', ...info }),
    '**** **** **** 4242',
    '****4242',
    '04/27',
  ],
  [
    'an invoice',
    createPaymentMethod('out_of_band', 'OutOfBand'),
    'Request an Invoice',
    '****4242',
    '',
  ],
  [
    'a gift card',
    createPaymentMethod('payment_credit', 'PaymentCredit'),
    'Gift Card Balance',
    '****4242',
    '04/27',
  ],
  [
    'a Visa card with the gateway of invoices',
    createPaymentMethod('out_of_band', 'Visa'),
    '**** **** **** 4242',
    '****4242',
    '04/27',
  ],
  [
    'an unknown method',
    new PaymentMethod({ token: 't', card_type: 'Wallet' }),
    'Wallet',
    'Wallet',
    '',
  ],
])(
  '%s and its plain copy have the same number and expiry date',
  (_, method, full, short, expires) => {
    // structuredClone keeps the fields but drops the class and its methods. The copied
    // `isPaymentMethod` makes the constructor take the fields over unchanged.
    const copy = new PaymentMethod(structuredClone(method))
    expect(copy).toEqual(method)
    for (const one of [method, copy]) {
      expect([one.formattedNumber(), one.formattedNumber(false), one.formattedExp()]).toEqual([
        full,
        short,
        expires,
      ])
    }
  },
)

test('only cards can be the default, also those from older records', () => {
  // This record names no gateway; the constructor fills in "braintree" for the older form, and
  // that is what canSetAsDefault looks at.
  expect(new PaymentMethod({ token: 't', ...info }).canSetAsDefault()).toBe(true)
  expect(createPaymentMethod('braintree', 'Visa').canSetAsDefault()).toBe(true)
  expect(createPaymentMethod('payment_credit', 'PaymentCredit').canSetAsDefault()).toBe(false)
})
