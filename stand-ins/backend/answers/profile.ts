/*
 * Answers requests about the shopper's own profile: personal details, store credit, cards and
 * addresses. The handlers change the fields and lists of `call.customer` in place, and there is no
 * separate step that saves them. Delivery and billing addresses share the same three functions and
 * differ only in the list that is passed in; `updateAddressList` compares that list with the
 * customer's to tell the two kinds apart. `cardFromNonce` creates the cards that `chargeCard`
 * later looks up by their token.
 */
import { API_ERROR } from '../../../src/client/api-result'
import type { AddressRecord } from '../../../src/client/records/address'
import type { PaymentMethodRecord } from '../../../src/client/records/payment-method'
import type { BackendCall, Handlers } from '../call'
import { toDollars } from '../money'
import { type RequestParameters, recordOf, textOf } from '../parameters'
import { Refusal } from '../refusal'
import { positionsByZipcode } from '../shop/places'
import { requireFound } from '../state/database'
import { createCustomerAnswer } from './customer-record'

/**
 * The template types expand to the handler names, such as `removeCreditCard` or
 * `editBillingAddress`. `Pick` then makes a missing handler a type error.
 */
type ProfileOperation =
  | 'updateCustomer'
  | 'getMerchantRelatedInfo'
  | 'associateToMerchant'
  | 'paymentMethods'
  | `${'add' | 'update' | 'remove'}CreditCard`
  | `${'add' | 'edit' | 'delete'}${'Delivery' | 'Billing'}Address`

export const profileHandlers: Pick<Handlers, ProfileOperation> = {
  updateCustomer: call => {
    const { customer, parameters } = call
    // Maps the names in the request to the customer's members.
    const fields = {
      name: 'name',
      email: 'email',
      phone_number: 'phone',
      date_of_birth: 'dateOfBirth',
    }
    for (const [field, member] of Object.entries(fields)) {
      // A field that is absent from the request keeps its value.
      if (field in parameters) Object.assign(customer, { [member]: call.text(field) })
    }
    return createCustomerAnswer(customer)
  },

  // The shopper's store credit and wholesale rights at one store, and a coupon for friends.
  getMerchantRelatedInfo: call => {
    const store = call.database.getStore(call.pathValue('merchant_id'))
    const { storeCredits, customerInfoId, buysWholesale } = call.customer
    // A `customerInfoId` that begins with "ab12" gives the coupon "FRIEND-AB12".
    const coupon_name = `FRIEND-${customerInfoId.slice(0, 4).toUpperCase()}`
    return {
      store_credits: toDollars(storeCredits.get(store.id) ?? 0),
      is_wholesaler: buysWholesale,
      referral_coupon: {
        coupon_name,
        invite_message: `Use my code ${coupon_name} and we both save $10 at ${store.name}.`,
      },
    }
  },
  // The app reports in which store the shopper buys. This backend ignores the report.
  associateToMerchant: call => {
    call.database.getStore(call.pathValue('merchant_id'))
    return call.customer && null
  },

  paymentMethods: call => call.customer.cards,
  addCreditCard: call => {
    // A declined nonce throws here, before the customer's list is touched.
    const card = cardFromNonce(call.requiredText('nonce'), call.now)
    const { cards, name } = call.customer
    // The first card becomes the default. This has to run before `push`, because afterwards the
    // list is no longer empty.
    Object.assign(card.info!, { cardholder_name: name, default: !cards.length })
    cards.push(card)
    const { payment_method_token: token, info } = card
    return { ...createCustomerAnswer(call.customer), new_card: { token, ...info } }
  },
  // The only possible change makes a card the default.
  updateCreditCard: call => {
    const { cards } = call.customer
    const card = findCard(cards, call.requiredText('card_token'))
    if (call.flag('is_default')) {
      // One pass sets the flag on the chosen card and clears it on the others. The comparison is
      // by object identity, so two cards with equal details aren't confused.
      for (const { info } of cards) info!.default = info === card.info
    }
    return createCustomerAnswer(call.customer)
  },
  removeCreditCard: call => {
    const { cards } = call.customer
    cards.splice(cards.indexOf(findCard(cards, call.pathValue('card_token'))), 1)
    return null
  },

  addDeliveryAddress: call => addAddress(call, call.customer.addresses),
  addBillingAddress: call => addAddress(call, call.customer.billingAddresses),
  editDeliveryAddress: call => editAddress(call, call.customer.addresses),
  editBillingAddress: call => editAddress(call, call.customer.billingAddresses),
  deleteDeliveryAddress: call => deleteAddress(call, call.customer.addresses),
  deleteBillingAddress: call => deleteAddress(call, call.customer.billingAddresses),
}

function findCard(cards: PaymentMethodRecord[], token: string): PaymentMethodRecord {
  return requireFound(
    cards.find(card => card.payment_method_token === token),
    'card',
  )
}

/**
 * Creates the record of a new card from its nonce, a code such as "visa-4242-12-2031-…". The nonce
 * "declined" is refused. Any other text stands for a valid Visa card.
 */
export function cardFromNonce(nonce: string, now: Date): PaymentMethodRecord {
  // Finds the word anywhere in the nonce. The check has to come first, because the code below
  // accepts any text.
  if (nonce.includes('declined')) {
    throw new Refusal(API_ERROR.braintreeError, 'The card was declined.')
  }
  // "visa-4242-12-2031-abc" gives the type "visa", the digits "4242", the month "12" and the year
  // "2031"; whatever follows the year is ignored. The pattern matches completely or not at all, so
  // a different text leaves all four undefined, and the card becomes a Visa ending in 1111 that
  // expires in December three years from now.
  const [, type, last4, month, year] = /^([a-z]+)-(\d{4})-(\d\d)-(\d{4})/.exec(nonce) ?? []
  return {
    id: crypto.randomUUID(),
    payment_method_token: crypto.randomUUID().slice(0, 8),
    payment_gateway: 'braintree',
    created_at: now.toISOString(),
    updated_at: now.toISOString(),
    info: {
      card_type: type ? type[0]!.toUpperCase() + type.slice(1) : 'Visa',
      expiration_month: month ?? '12',
      expiration_year: year ?? String(now.getFullYear() + 3),
      image_url: `/pictures/card/${type ?? 'visa'}.svg`,
      last_4: last4 ?? '1111',
      default: false,
    },
  }
}

/** Shoppers can store a card with these last digits, but the bank refuses every payment with it. */
const REFUSED_CARD_LAST_DIGITS = '0341'

/** Charges a stored card, and returns its record. Refuses the request if the payment fails. */
export function chargeCard(call: BackendCall, token: string): PaymentMethodRecord {
  // Searches only this customer's cards, so a token of another customer's card counts as unknown.
  const card = call.customer.cards.find(card => card.payment_method_token === token)
  if (!card) throw new Refusal(API_ERROR.braintreeNotFoundError, 'We do not know this card.')
  // No amount is involved: the last digits alone decide whether the payment succeeds.
  if (card.info?.last_4 !== REFUSED_CARD_LAST_DIGITS) return card
  throw new Refusal(API_ERROR.braintreeSettlementDeclined, 'Your bank did not accept this payment.')
}

function addAddress(call: BackendCall, list: AddressRecord[]) {
  // A new address is nested under `address` in the request, whereas `editAddress` reads its fields
  // from the top level.
  const address: AddressRecord = {
    id: crypto.randomUUID(),
    ...readAddress(call.recordValue('address')),
  }
  list.push(address)
  // Must follow `push`, because `updateAddressList` recognizes a customer's first address by a
  // list length of 1.
  updateAddressList(call, list, address)
  return { addresses: list, new_address: address }
}

function editAddress(call: BackendCall, list: AddressRecord[]) {
  const address = requireFound(
    list.find(({ id }) => id === call.pathValue('address_id')),
    'address',
  )
  // Contains only the fields that were sent, so the others survive the `Object.assign` below.
  const changes = readAddress(call.parameters)
  // The old position belongs to the old zipcode. Deleting it lets `updateAddressList` look up a
  // new one, unless the request brings its own location. The comparison needs the old zipcode, so
  // it has to come before the changes are assigned.
  if (changes.zipcode !== undefined && changes.zipcode !== address.zipcode) delete address.location
  Object.assign(address, changes)
  updateAddressList(call, list, address)
  return { addresses: list }
}

function deleteAddress(call: BackendCall, list: AddressRecord[]) {
  const index = list.findIndex(({ id }) => id === call.pathValue('address_id'))
  // Has to come before `splice`: for an unknown id the index is -1, and `splice(-1, 1)` would
  // remove the last address.
  requireFound(list[index], 'address')
  list.splice(index, 1)
  return { addresses: list }
}

/** Gives a new or changed address its position and full text, and keeps only one default address. */
function updateAddressList(call: BackendCall, list: AddressRecord[], address: AddressRecord) {
  // Collects the flags for this address first and assigns them only after the loop, because the
  // loop clears a flag on the entire list, including this address.
  const defaults: Pick<AddressRecord, 'default' | 'default_billing_address'> = {}
  // A single address becomes the default, but an explicit `default` in the request overrides this
  // in the loop.
  if (list.length === 1) defaults.default = true
  for (const flag of ['default', 'default_billing_address'] as const) {
    // The flags are read from the top level of the request, even when the address itself is
    // nested. A flag that isn't sent stays as it is, except for a single address.
    if (flag in call.parameters) defaults[flag] = call.flag(flag)
    if (defaults[flag]) for (const other of list) other[flag] = false
  }
  Object.assign(address, defaults)
  // Only delivery addresses have a position.
  if (list === call.customer.addresses) address.location ??= findLocation(address)
  else delete address.location
  // Empty parts are dropped at both levels, so no stray spaces or commas appear. "12 Elm Street",
  // "4B", "Providence", "RI" and "02903" become "12 Elm Street 4B, Providence, RI 02903".
  address.full_address = [
    [address.street_address || address.street, address.apt].filter(Boolean).join(' '),
    address.city,
    [address.state, address.zipcode].filter(Boolean).join(' '),
  ]
    .filter(Boolean)
    .join(', ')
}

function findLocation({ zipcode = '' }: AddressRecord): AddressRecord['location'] {
  // The table stores the longitude first. An unknown zipcode gives an object with two nulls, not
  // undefined, so `??=` keeps it until the zipcode changes.
  const [lng = null, lat = null] = positionsByZipcode[zipcode] ?? []
  return { lat, lng }
}

/**
 * Only these fields are copied from a request. Others, such as `id` or the default flags, can't
 * get into an address this way.
 */
const addressFields = [
  'title',
  'street_address',
  'street_number',
  'apt',
  'city',
  'state',
  'zipcode',
  'country_code',
  'place_id',
  'recipient_name',
] as const

function readAddress(parameters: RequestParameters): AddressRecord {
  const address: AddressRecord = {}
  for (const field of addressFields) {
    // A field that wasn't sent gets no key, which `editAddress` relies on to keep old values.
    if (field in parameters) address[field] = textOf(parameters[field])
  }
  const { lat, lng } = recordOf(parameters.location)
  // A location counts only if both coordinates are given; half a position is ignored.
  if (lat && lng) address.location = { lat: Number(lat), lng: Number(lng) }
  return address
}
