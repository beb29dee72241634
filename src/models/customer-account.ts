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

/** A customer as other windows have her. */
export type CustomerCopy = Omit<FieldsOf<CustomerAccount>, 'creditCards'> & {
  creditCards: PaymentMethodCopy[]
}

/**
 * To the profile and the addresses: the checkout lets the shopper go on while they are saved. There is
 * one shopper in a window, however often she is read anew.
 */
const changes = oneAfterAnother()

/**
 * What a signed-in shopper has: a profile, addresses, stored cards, credit at a store.
 *
 * Her own window changes it, each time by one request whose answer holds the new state; other
 * windows get copies, so all that they need stands in plain fields.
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
  /** The id of the profile, which is not `id`. */
  customer_id?: string
  loggedIn: { [Kind in SignInKind]?: boolean } = { user: false, facebook: false, google: false }
  /** Opens the card processor's forms for this customer. */
  client_token?: string
  cardChoice: CardChoice = { type: null, val: null, last_4: null, remember: null }
  error?: unknown
  /** At the store that was asked about last; so is `referralProgram`. */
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
    return changes(async () => {
      const data = await dataOrThrow(orvix().updateCustomer(field, value))
      this.setUserInClient(data?.customer_user)
      return data
    })
  }

  setAddress(address: AddressRecord | undefined, field: 'default_address' | 'billing_address') {
    this[field] = copyOfAddress(address)
  }

  // The client writes into the records it is given: it gets copies of the callers' params.

  addDeliveryAddress(address: AddressRecord, params?: object) {
    return changes(async () => {
      const add = orvix().addDeliveryAddress(address, { ...params })
      const known = this.deliveryAddresses
      const find = ({ customer_info }: CustomerRecord) =>
        withNew(address, known, customer_info?.addresses)
      return addressHandler(this, await orFoundInAccount(add, find))
    })
  }

  addBillingAddress(address: AddressRecord, params?: object) {
    return changes(async () => {
      const add = orvix().addBillingAddress(address, { ...params })
      const known = this.billingAddresses
      const find = ({ customer_info }: CustomerRecord) =>
        withNew(address, known, customer_info?.billing_addresses)
      return billingAddressHandler(this, await orFoundInAccount(add, find))
    })
  }

  editDeliveryAddress(id: string, params: object) {
    return changes(async () =>
      addressHandler(this, await orvix().editDeliveryAddress(id, { ...params })),
    )
  }

  editBillingAddress(id: string, params: object) {
    return changes(async () =>
      billingAddressHandler(this, await orvix().editBillingAddress(id, { ...params })),
    )
  }

  deleteDeliveryAddress(id: string) {
    return changes(async () => addressHandler(this, await orvix().deleteDeliveryAddress(id)))
  }

  deleteBillingAddress(id: string) {
    return changes(async () => billingAddressHandler(this, await orvix().deleteBillingAddress(id)))
  }

  /** Stores a card that the processor has named by a one-time nonce. */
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
    // If another answer has brought other cards meanwhile, this one is only about the new card.
    const known = new Set([...before, ...now].map(({ token }) => token))
    const added = cards.filter(({ token }) => !known.has(token))
    this.creditCards = now === before ? cards : [...now, ...added]
    return answer
  }

  /** The new default shows at once; the answer, or its failure, then says what holds. */
  async setDefaultCard(token: string) {
    for (const card of this.creditCards) card.default = card.token === token
    const before = new Map<string, unknown>(Object.entries(this))
    try {
      const answer = await orvix().updateCreditCard(token, { is_default: true })
      const user = answer.data?.customer_user
      if (!user) throw answer
      // Nobody waits for this one at the checkout. What the shopper did there meanwhile, a phone
      // number typed or a card added, is newer than the answer and stays.
      const newer = Object.entries(this).filter(([field, value]) => value !== before.get(field))
      const cards = this.withOtherMethods(user)
      this.setUserInClient(user, cards)
      Object.assign(this, Object.fromEntries(newer))
      const chosen = cards.find(card => card.isDefault)?.token
      for (const card of this.creditCards) card.default = card.isDefault = card.token === chosen
      return answer.data
    } catch (failure) {
      // `isDefault` still is what the backend said last.
      for (const card of this.creditCards) card.default = card.isDefault
      throw failure
    }
  }

  /** Answers about a card list her cards. An invoice or a balance is the store's to offer, and stays. */
  private withOtherMethods(user?: CustomerRecord): PaymentMethod[] {
    const cards = (user?.credit_cards ?? []).map(card => new PaymentMethod(card))
    const others = this.creditCards.filter(method => !method.isCreditCard())
    return [...cards, ...others.filter(({ token }) => cards.every(card => card.token !== token))]
  }

  /** The stored card that will pay the next order; none when a new card or a wallet will. */
  currentCardDetails(): PaymentMethod | undefined {
    const { val } = this.cardChoice
    if (!val) throw new Error('No Card Selected')
    return this.creditCards.find(card => card.token === val)
  }

  /** Loads what she has at a store. What she has at another one is gone from that moment on. */
  async getMerchantRelatedInfo(merchantId: string) {
    if (!sameId(merchantId, this.storeAskedLast?.id)) {
      this.storeCredits = undefined
      this.referralProgram = undefined
    }
    const asked = { id: merchantId }
    this.storeAskedLast = asked
    const answer = await orvix().getMerchantRelatedInfo(merchantId)
    if (!answer.data) throw answer
    if (this.storeAskedLast === asked) {
      this.storeCredits = answer.data.store_credits
      this.referralProgram = answer.data.referral_coupon
    }
    return answer.data
  }

  async associateToMerchant(merchantId: string, pushToken?: string) {
    return (await orvix().associateToMerchant(merchantId, pushToken)).data
  }
}

/** The account's list, when an address is in it that was not there before. */
function withNew(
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
