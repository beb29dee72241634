import { succeeded } from '../client/api-result'
import { dataOrThrow } from '../client/data-or-throw'
import { orvix } from '../client/orvix'
import type { AddressRecord } from '../client/records/address'
import type { CustomerAtMerchant, CustomerRecord } from '../client/records/customer'
import { createSerialRunner } from '../tools/create-serial-runner'
import type { FieldsOf } from '../tools/fields-of'
import { sameId } from '../tools/same-id'
import {
  copyOfAddress,
  billingAddressHandler as storeBillingAddresses,
  addressHandler as storeDeliveryAddresses,
} from './address-book'
import { PaymentMethod, type PaymentMethodCopy } from './payment-method'
import type { SignInKind } from './sign-in'
import { waitForAddition } from './wait-for-addition'

/** How the next order will be paid. */
export interface CardChoice {
  /** "token" for a stored payment method, "nonce" for a new card or a wallet like Apple Pay. */
  type?: 'nonce' | 'token' | null
  /** The token or the nonce, as `type` says; "applePay" for Apple Pay. */
  val?: string | null
  /** The last digits of the card's number; "Apple Pay" for Apple Pay. */
  last_4?: string | null
  /** Whether a new card is to be stored. */
  remember?: boolean | null
  /** The token of a stored payment method, which `val` has as well. */
  token?: string
  /** The nonce of a new card or a wallet, which `val` has as well. */
  nonce?: string
}

/** The fields of a customer, as they are sent to other windows: without methods. */
export type CustomerCopy = Omit<FieldsOf<CustomerAccount>, 'creditCards'> & {
  creditCards: PaymentMethodCopy[]
}

/**
 * Sends changes of the profile and the addresses one after another. Otherwise an older answer could arrive last
 * and undo a newer change.
 *
 * All `CustomerAccount` objects share this queue, because a page may create a new one while a change is
 * pending.
 */
const queueChange = createSerialRunner()

/**
 * The account of a signed-in shopper: profile, addresses, stored cards, and credit at a store.
 *
 * Each change is one request, whose answer has the changed data. All data is in plain fields, because an
 * object that is sent to another window loses its methods.
 */
export class CustomerAccount {
  name?: string
  /** The id of the shopper's login. Orders are sent with this id, and not with `customer_id`. */
  id?: string
  /** The address of the profile picture. */
  image?: string
  /** The default delivery address; `{}` if there is none. */
  default_address?: AddressRecord = {}
  /** The default billing address; `{}` if there is none. */
  billing_address?: AddressRecord = {}
  deliveryAddresses: AddressRecord[] = []
  allAddresses: AddressRecord[] = []
  /** The addresses that are only for billing. */
  billingAddresses: AddressRecord[] = []
  /** All payment methods: cards, and also payment by invoice and the balance of gift cards. */
  creditCards: PaymentMethod[] = []
  email?: string
  phone_number?: string
  date_of_birth?: string
  /** The id of the shopper's profile, by which stores' chats know the shopper. */
  customer_id?: string
  /** How the shopper signed in; `user` means with a password, by signing up, or on another page. */
  loggedIn: { [Kind in SignInKind]?: boolean } = { user: false, facebook: false, google: false }
  /** A token from the payment processor. Its form for a new card opens only with such a token. */
  client_token?: string
  cardChoice: CardChoice = { type: null, val: null, last_4: null, remember: null }
  /** Other scripts can store an error here. `setUserInClient` clears it. */
  error?: unknown
  /** The shopper's credit at the store that was last given to `getMerchantRelatedInfo`. */
  storeCredits?: number
  /** The coupon that the shopper can send to friends. It is for the same store as `storeCredits`. */
  referralProgram?: CustomerAtMerchant['referral_coupon']

  /** The latest call of `getMerchantRelatedInfo`: answers to earlier calls are ignored. */
  protected latestStoreRequest?: { id: string }

  /** Copies the backend's record of the shopper into this account. Without `cards` the cards stay. */
  setUserInClient(user?: CustomerRecord, cards?: PaymentMethod[]): void {
    if (!user) return
    this.id = user.id
    this.email = user.email
    const info = user.customer_info
    if (info) {
      this.image = info.image
      this.name = info.name
      this.phone_number = info.phone_number
      this.date_of_birth = info.date_of_birth
      this.customer_id = info.id
      this.deliveryAddresses = (info.addresses ?? []).map(copyOfAddress)
      this.billingAddresses = (info.billing_addresses ?? []).map(copyOfAddress)
      this.allAddresses = [...this.deliveryAddresses, ...this.billingAddresses]
      this.default_address = copyOfAddress(info.default_address)
      this.billing_address = copyOfAddress(info.billing_address)
    }
    if (cards) this.creditCards = cards
    this.error = undefined
  }

  async updateCustomer(field: string, value: unknown) {
    return queueChange(async () => {
      const data = await dataOrThrow(orvix().updateCustomer(field, value))
      this.setUserInClient(data?.customer_user)
      return data
    })
  }

  /** Changes a default address in this object, and not in the backend. */
  setAddress(address: AddressRecord | undefined, field: 'default_address' | 'billing_address') {
    this[field] = copyOfAddress(address)
  }

  // The backend client writes into the `params` that it gets. So the methods below give it a copy.

  addDeliveryAddress(address: AddressRecord, params?: object) {
    return queueChange(async () => {
      const request = orvix().addDeliveryAddress(address, { ...params })
      const addressesBefore = this.deliveryAddresses
      const find = ({ customer_info }: CustomerRecord) =>
        findNewAddress(address, addressesBefore, customer_info?.addresses)
      return storeDeliveryAddresses(this, await waitForAddition(request, find))
    })
  }

  addBillingAddress(address: AddressRecord, params?: object) {
    return queueChange(async () => {
      const request = orvix().addBillingAddress(address, { ...params })
      const addressesBefore = this.billingAddresses
      const find = ({ customer_info }: CustomerRecord) =>
        findNewAddress(address, addressesBefore, customer_info?.billing_addresses)
      return storeBillingAddresses(this, await waitForAddition(request, find))
    })
  }

  editDeliveryAddress(id: string, params: object) {
    return queueChange(async () =>
      storeDeliveryAddresses(this, await orvix().editDeliveryAddress(id, { ...params })),
    )
  }

  editBillingAddress(id: string, params: object) {
    return queueChange(async () =>
      storeBillingAddresses(this, await orvix().editBillingAddress(id, { ...params })),
    )
  }

  deleteDeliveryAddress(id: string) {
    return queueChange(async () =>
      storeDeliveryAddresses(this, await orvix().deleteDeliveryAddress(id)),
    )
  }

  deleteBillingAddress(id: string) {
    return queueChange(async () =>
      storeBillingAddresses(this, await orvix().deleteBillingAddress(id)),
    )
  }

  /** Stores a new card. `nonce` is the payment processor's one-time name for it. */
  async addCreditCard(nonce: string) {
    const cardsBefore = this.creditCards
    const answer = await waitForAddition(orvix().addCreditCard(nonce), customer_user => {
      const cards = (customer_user.credit_cards ?? []).map(card => new PaymentMethod(card))
      const added = cards.find(({ token }) => cardsBefore.every(card => card.token !== token))
      if (added?.token) return { customer_user, new_card: { ...added, token: added.token } }
    })
    if (!succeeded(answer)) return answer
    const cards = this.combinePaymentMethods(answer.data?.customer_user)
    const cardsNow = this.creditCards
    // If the cards have changed since this request was sent, its answer may be out of date. Then only the new
    // card is taken from the answer.
    const knownTokens = new Set([...cardsBefore, ...cardsNow].map(({ token }) => token))
    const added = cards.filter(({ token }) => !knownTokens.has(token))
    this.creditCards = cardsNow === cardsBefore ? cards : [...cardsNow, ...added]
    return answer
  }

  /** Makes a card the default. The page shows this at once, and takes it back if the request fails. */
  async setDefaultCard(token: string) {
    for (const card of this.creditCards) card.default = card.token === token
    const fieldsBefore = new Map<string, unknown>(Object.entries(this))
    try {
      const answer = await orvix().updateCreditCard(token, { is_default: true })
      const user = answer.data?.customer_user
      if (!user) throw answer
      // The checkout doesn't wait for this answer. Fields that have changed meanwhile, like a phone
      // number or the cards, are newer than the answer and stay.
      const newer = Object.entries(this).filter(
        ([field, value]) => value !== fieldsBefore.get(field),
      )
      const cards = this.combinePaymentMethods(user)
      this.setUserInClient(user, cards)
      Object.assign(this, Object.fromEntries(newer))
      const chosen = cards.find(card => card.isDefault)?.token
      for (const card of this.creditCards) card.default = card.isDefault = card.token === chosen
      return answer.data
    } catch (failure) {
      for (const card of this.creditCards) card.default = card.isDefault
      throw failure
    }
  }

  /** Returns the cards in an answer, and this account's other payment methods, which answers don't have. */
  private combinePaymentMethods(user?: CustomerRecord): PaymentMethod[] {
    const cards = (user?.credit_cards ?? []).map(card => new PaymentMethod(card))
    const others = this.creditCards.filter(method => !method.isCreditCard())
    return [...cards, ...others.filter(({ token }) => cards.every(card => card.token !== token))]
  }

  /** The stored card that will pay the next order; undefined if a new card or a wallet will. */
  currentCardDetails(): PaymentMethod | undefined {
    const { val } = this.cardChoice
    if (!val) throw new Error('No Card Selected')
    return this.creditCards.find(card => card.token === val)
  }

  /** Loads `storeCredits` and `referralProgram` for a store. Another store's values are removed at once. */
  async getMerchantRelatedInfo(merchantId: string) {
    if (!sameId(merchantId, this.latestStoreRequest?.id)) {
      this.storeCredits = undefined
      this.referralProgram = undefined
    }
    const request = { id: merchantId }
    this.latestStoreRequest = request
    const answer = await orvix().getMerchantRelatedInfo(merchantId)
    if (!answer.data) throw answer
    if (this.latestStoreRequest === request) {
      this.storeCredits = answer.data.store_credits
      this.referralProgram = answer.data.referral_coupon
    }
    return answer.data
  }

  /** Makes the shopper a customer of the store. With a push token the store can send them notifications. */
  async associateToMerchant(merchantId: string, pushToken?: string) {
    return (await orvix().associateToMerchant(merchantId, pushToken)).data
  }
}

/** Returns the address that is new in the account, and the list of all addresses; undefined if none is new. */
function findNewAddress(
  { street_address }: AddressRecord,
  addressesBefore: AddressRecord[],
  addresses?: AddressRecord[] | null,
) {
  const new_address = addresses?.find(
    address =>
      address.street_address === street_address &&
      !addressesBefore.some(({ id }) => sameId(id, address.id)),
  )
  return new_address && { addresses: addresses!, new_address }
}
