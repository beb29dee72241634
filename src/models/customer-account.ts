import { succeeded } from '../client/api-result'
import { dataOrThrow } from '../client/data-or-throw'
import { orvix } from '../client/orvix'
import type { AddressRecord } from '../client/records/address'
import type { CustomerAtMerchant, CustomerRecord } from '../client/records/customer'
import type { FieldsOf } from '../tools/fields-of'
import { oneAfterAnother } from '../tools/one-after-another'
import { sameId } from '../tools/same-id'
import { addressHandler, billingAddressHandler, copyOfAddress } from './address-book'
import { orFoundInAccount } from './or-found-in-account'
import { PaymentMethod, type PaymentMethodCopy } from './payment-method'
import type { SignInKind } from './sign-in'

/** How the next order will be paid. */
export interface CardChoice {
  /** "nonce" is a new card or a wallet, "token" a stored card. */
  type?: 'nonce' | 'token' | null
  val?: string | null
  last_4?: string | null
  /** Whether a new card is to be stored. */
  remember?: boolean | null
  token?: string
  nonce?: string
}

/** The copy of a customer that other windows get. */
export type CustomerCopy = Omit<FieldsOf<CustomerAccount>, 'creditCards'> & {
  creditCards: PaymentMethodCopy[]
}

/**
 * Sends changes of the profile and the addresses one after another, because the checkout goes on while they
 * are saved. All accounts share this queue: a page may load its shopper's account anew meanwhile.
 */
const inOrder = oneAfterAnother()

/**
 * The account of a signed-in shopper: profile, addresses, stored cards, and credit at a store.
 *
 * Only one window changes it: each change is one request, whose answer has the new state. Other windows get
 * copies, so everything that they need is in plain fields.
 */
export class CustomerAccount {
  name?: string
  id?: string
  image?: string
  default_address?: AddressRecord = {}
  billing_address?: AddressRecord = {}
  deliveryAddresses: AddressRecord[] = []
  allAddresses: AddressRecord[] = []
  billingAddresses: AddressRecord[] = []
  creditCards: PaymentMethod[] = []
  email?: string
  phone_number?: string
  date_of_birth?: string
  /** The id of the profile, which differs from `id`. */
  customer_id?: string
  loggedIn: { [Kind in SignInKind]?: boolean } = { user: false, facebook: false, google: false }
  /** Opens the card processor's forms for this customer. */
  client_token?: string
  cardChoice: CardChoice = { type: null, val: null, last_4: null, remember: null }
  error?: unknown
  /** The credit at the store that `getMerchantRelatedInfo` loaded last, like `referralProgram`. */
  storeCredits?: number
  referralProgram?: CustomerAtMerchant['referral_coupon']

  private storeAskedLast?: { id: string }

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

  /** Changes one field of the profile. */
  async updateCustomer(field: string, value: unknown) {
    return inOrder(async () => {
      const data = await dataOrThrow(orvix().updateCustomer(field, value))
      this.setUserInClient(data?.customer_user)
      return data
    })
  }

  setAddress(address: AddressRecord | undefined, field: 'default_address' | 'billing_address') {
    this[field] = copyOfAddress(address)
  }

  // The backend client writes fields into `params`, so it gets a copy of the caller's record.

  addDeliveryAddress(address: AddressRecord, params?: object) {
    return inOrder(async () => {
      const add = orvix().addDeliveryAddress(address, { ...params })
      const before = this.deliveryAddresses
      const find = ({ customer_info }: CustomerRecord) =>
        findNewAddress(address, before, customer_info?.addresses)
      return addressHandler(this, await orFoundInAccount(add, find))
    })
  }

  addBillingAddress(address: AddressRecord, params?: object) {
    return inOrder(async () => {
      const add = orvix().addBillingAddress(address, { ...params })
      const before = this.billingAddresses
      const find = ({ customer_info }: CustomerRecord) =>
        findNewAddress(address, before, customer_info?.billing_addresses)
      return billingAddressHandler(this, await orFoundInAccount(add, find))
    })
  }

  editDeliveryAddress(id: string, params: object) {
    return inOrder(async () =>
      addressHandler(this, await orvix().editDeliveryAddress(id, { ...params })),
    )
  }

  editBillingAddress(id: string, params: object) {
    return inOrder(async () =>
      billingAddressHandler(this, await orvix().editBillingAddress(id, { ...params })),
    )
  }

  deleteDeliveryAddress(id: string) {
    return inOrder(async () => addressHandler(this, await orvix().deleteDeliveryAddress(id)))
  }

  deleteBillingAddress(id: string) {
    return inOrder(async () => billingAddressHandler(this, await orvix().deleteBillingAddress(id)))
  }

  /** Stores a new card. `nonce` is the payment processor's one-time name for it. */
  async addCreditCard(nonce: string) {
    const before = this.creditCards
    const answer = await orFoundInAccount(orvix().addCreditCard(nonce), customer_user => {
      const cards = (customer_user.credit_cards ?? []).map(card => new PaymentMethod(card))
      const added = cards.find(({ token }) => before.every(card => card.token !== token))
      if (added?.token) return { customer_user, new_card: { ...added, token: added.token } }
    })
    if (!succeeded(answer)) return answer
    const cards = this.withOtherMethods(answer.data?.customer_user)
    const now = this.creditCards
    // If another answer has changed the cards meanwhile, only the new card is taken from this one.
    const known = new Set([...before, ...now].map(({ token }) => token))
    const added = cards.filter(({ token }) => !known.has(token))
    this.creditCards = now === before ? cards : [...now, ...added]
    return answer
  }

  /** Shows the new default card at once, and corrects it by the backend's answer or after a failure. */
  async setDefaultCard(token: string) {
    for (const card of this.creditCards) card.default = card.token === token
    const before = new Map<string, unknown>(Object.entries(this))
    try {
      const answer = await orvix().updateCreditCard(token, { is_default: true })
      const user = answer.data?.customer_user
      if (!user) throw answer
      // The checkout doesn't wait for this answer. Fields that have changed meanwhile, like a phone
      // number or the cards, are newer than the answer and stay.
      const newer = Object.entries(this).filter(([field, value]) => value !== before.get(field))
      const cards = this.withOtherMethods(user)
      this.setUserInClient(user, cards)
      Object.assign(this, Object.fromEntries(newer))
      const chosen = cards.find(card => card.isDefault)?.token
      for (const card of this.creditCards) card.default = card.isDefault = card.token === chosen
      return answer.data
    } catch (failure) {
      // `isDefault` still has the backend's last value.
      for (const card of this.creditCards) card.default = card.isDefault
      throw failure
    }
  }

  /** The cards of an answer, with this account's invoice and gift card balance, which answers leave out. */
  private withOtherMethods(user?: CustomerRecord): PaymentMethod[] {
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

  /** Loads the credit and the referral program at a store. Those of another store are removed at once. */
  async getMerchantRelatedInfo(merchantId: string) {
    if (!sameId(merchantId, this.storeAskedLast?.id)) {
      this.storeCredits = undefined
      this.referralProgram = undefined
    }
    const request = { id: merchantId }
    this.storeAskedLast = request
    const answer = await orvix().getMerchantRelatedInfo(merchantId)
    if (!answer.data) throw answer
    if (this.storeAskedLast === request) {
      this.storeCredits = answer.data.store_credits
      this.referralProgram = answer.data.referral_coupon
    }
    return answer.data
  }

  async associateToMerchant(merchantId: string, pushToken?: string) {
    return (await orvix().associateToMerchant(merchantId, pushToken)).data
  }
}

/** The new address and the whole list, if the account has an address that was not there before. */
function findNewAddress(
  { street_address }: AddressRecord,
  before: AddressRecord[],
  addresses?: AddressRecord[] | null,
) {
  const new_address = addresses?.find(
    address =>
      address.street_address === street_address && !before.some(({ id }) => sameId(id, address.id)),
  )
  return new_address && { addresses: addresses!, new_address }
}
