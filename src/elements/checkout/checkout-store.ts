import { tracker } from '../../bridge/analytics/analytics-dispatcher'
import { failureText } from '../../client/failure-text'
import type { AddressRecord } from '../../client/records/address'
import type { OfferType } from '../../client/records/search'
import type { KnownCustomer } from '../../models/customer-store'
import { customerStore } from '../../models/customer-store'
import { Purchase } from '../../models/purchase/purchase'
import { normalizePhone, phoneDigits } from '../../pieces/field-rules'
import { logIfBug } from '../../tools/bugs'
import { sameContent } from '../../tools/same-content'
import { addAddressToAccount, addCardToAccount } from '../services/add-to-account'
import { shopper } from '../services/shopper'
import { ANSWERS } from './answers'
import { type CheckoutData, SHOPPER_ANSWERS } from './checkout-data'
import { saleKindOf } from './sales/kinds'
import type { Options, PlacedOrder, Sale, SaleKind, StepKey } from './sales/sale'

/** What a merchant's page sells here. */
export interface CheckoutTarget {
  merchantId?: string
  /** "event", "gift-card" or "wine-club". */
  context?: string
  contextId?: string
}

/** A question, or its answer in a few words. */
export interface CheckoutStep {
  key: StepKey
  /** Empty while it is not known whether this is asked at all. */
  title: string
  /** Some questions come first. */
  isOpenable: boolean
  isOpen: boolean
  /** "Buy" waits for it. */
  isAsked: boolean
}

/** What she has removed on another device is refused, and she can't know why. */
const GONE = {
  credit_card:
    'This card is no longer in your account. Please choose how you want to pay, and buy again.',
  address: 'This address is no longer in your account. Please choose another one, and buy again.',
}

/** What a shopper may add to her account in a form. */
export type AddableAnswer = 'address' | 'credit_card'

/** All that a club may leave open. Until it has come, its questions have the room for that. */
const ANYTHING: Options = { fulfillers: [], plans: [], cycles: [] }

/** What one shopper has said. */
class Hers {
  readonly answers: CheckoutData = {}
  /** The open form for a new address, and that for a new card: another object each time one is opened. */
  readonly forms: Partial<Record<AddableAnswer, object>> = {}
  /** Undefined until she opens or closes a step: then it is the first. */
  open?: StepKey | null
  phoneRefusal?: string
  /** With what she wanted to buy last, though she has it no more. */
  gone?: keyof typeof GONE
  /** As whom she answered last. Only a later report of her can say that something is gone. */
  reported?: KnownCustomer

  constructor(readonly id?: string) {}
}

/** How shoppers of this page wanted their last club: they will want the next one like it. */
let lastOfferType: OfferType | undefined

/**
 * The checkout of one thing, without a screen. Views read it whenever they are drawn, and have it
 * `updatePurchase` afterwards.
 */
export class CheckoutStore {
  sale?: Sale
  purchase?: Purchase<object, PlacedOrder>
  /** Why nothing is sold: the store has no such thing, or nobody has heard of it. */
  failure?: 'missing' | 'unheard'

  private readonly kind: SaleKind
  private readonly answers: CheckoutData = {}
  private hers = new Hers()
  /** Who was here when the sale was last asked for; null for nobody. */
  private askedBy?: string | null

  constructor(private readonly place: CheckoutTarget) {
    this.kind = saleKindOf(place.context)
  }

  get missingText(): string {
    return this.kind.missing
  }

  get customer(): KnownCustomer | undefined {
    return shopper.customer
  }

  readonly load = async () => {
    this.failure = undefined
    void shopper.load()
    const { merchantId = '', contextId = '' } = this.place
    try {
      const sale = await this.kind.find(merchantId, contextId)
      if (sale) this.open(sale)
      else this.fail('missing', this.kind.unknownId)
    } catch (reason) {
      this.fail('unheard', failureText(reason))
    }
  }

  private open(sale: Sale) {
    this.sale = sale
    this.purchase = new Purchase(sale.seller, sale.wish(this.data), () => {
      const { id } = this.customer ?? {}
      return id ? { id, card: this.data.credit_card?.token } : undefined
    })
    void this.purchase.preview()
    sale.trackBeginCheckout()
  }

  private fail(failure: CheckoutStore['failure'], reason: string) {
    this.failure = failure
    tracker().trackException(reason, true)
  }

  /** The last shopper's answers have gone with her. */
  private get own(): Hers {
    const id = this.customer?.id
    if (this.hers.id !== id) this.hers = new Hers(id)
    return this.hers
  }

  get options(): Options {
    return this.sale?.options ?? {}
  }

  /** All answers: the shopper's, what is known of her, and what is usual. */
  get data(): CheckoutData {
    const { customer, own, sale } = this
    const { creditCards = [], allAddresses = [], default_address, phone_number } = customer ?? {}
    const home = default_address?.full_address ? default_address : undefined
    const { address, credit_card } = own.answers
    const isNews = own.reported !== customer
    // What she has chosen is never replaced by the default: once it is gone, it is asked for again.
    const chosenAddress = address
      ? stillHers(address, allAddresses, 'id', isNews)
      : stillHers(home, allAddresses, 'id')
    const chosenCard = credit_card
      ? stillHers(credit_card, creditCards, 'token', isNews)
      : creditCards.find(({ isDefault }) => isDefault)
    return {
      ...this.answers,
      ...sale?.validAnswers({ offer_type: lastOfferType, ...this.answers }),
      phone_number,
      ...own.answers,
      // Whoever types a new one does not want the last one any more: "Buy" waits until it is saved.
      address: own.forms.address ? undefined : chosenAddress,
      credit_card: own.forms.credit_card ? undefined : chosenCard,
      customerData: customer,
    }
  }

  /** What is ordered stays as it is. */
  choose(answers: CheckoutData) {
    if (this.purchase?.isPlacing) return
    const { own } = this
    if (answers.offer_type) lastOfferType = answers.offer_type
    for (const [name, answer] of Object.entries(answers))
      Object.assign(SHOPPER_ANSWERS.includes(name) ? own.answers : this.answers, { [name]: answer })
    own.reported = this.customer
    // With the next drawing nobody buys it at the last one's price.
    this.updatePurchase()
  }

  get steps(): CheckoutStep[] {
    const { data, options, own } = this
    const isReady = Boolean(this.customer && this.sale)
    const waitsForFirst = Boolean(options.offerTypes) && !data.offer_type
    const questions = this.kind.questions(data, options)
    const possible = this.sale ? questions : this.kind.questions(data, ANYTHING)
    return (Object.keys(possible) as StepKey[]).map((key, place) => {
      const { summary, isMissing } = ANSWERS[key]
      const isOpenable = isReady && (place === 0 || !waitsForFirst)
      return {
        key,
        title: (isOpenable && summary?.(data, options)) || (questions[key] ?? ''),
        isOpenable,
        isOpen: isOpenable && (own.open === undefined ? place === 0 : own.open === key),
        isAsked: isOpenable && Boolean(isMissing?.(data, options)),
      }
    })
  }

  /** One is open at a time. */
  toggle({ key, isOpen }: CheckoutStep) {
    this.own.open = isOpen ? null : key
  }

  get canBuy(): boolean {
    return Boolean(this.purchase?.canConfirm) && !this.steps.some(({ isAsked }) => isAsked)
  }

  readonly buy = async () => {
    this.updatePurchase()
    const { purchase, sale } = this
    if (!sale || !purchase || !this.canBuy) return
    const { data, own } = this
    own.gone = undefined
    await purchase.confirm(purchase.state === 'unanswered')
    if (purchase.order) return sale.trackPurchase(purchase.order)
    if (!purchase.problem) return
    tracker().trackException(purchase.problem, false)
    await this.findGone(own, data)
  }

  /** After a refusal: what she has chosen may not be hers any more. */
  private async findGone(own: Hers, { credit_card, address }: CheckoutData) {
    await shopper.reload()
    const { creditCards = [], allAddresses = [] } = this.customer ?? {}
    if (credit_card && !stillHers(credit_card, creditCards, 'token', true)) own.gone = 'credit_card'
    else if (address && !stillHers(address, allAddresses, 'id', true)) own.gone = 'address'
    if (own.gone) own.open = own.gone
  }

  /** Why nothing can be bought, or was not. */
  get problem(): string {
    const { gone } = this.own
    return gone && !this.purchase?.isPlacing ? GONE[gone] : (this.purchase?.problem ?? '')
  }

  /** Has the purchase follow the answers, and the sale whoever has come or gone. */
  updatePurchase() {
    const { sale, purchase, customer } = this
    if (!sale || !purchase) return
    const id = customer === undefined ? undefined : (customer?.id ?? null)
    if (id !== undefined && id !== this.askedBy) {
      if (this.askedBy !== undefined) void this.askAgain(sale)
      this.askedBy = id
    }
    const wish = sale.wish(this.data)
    if (!sameContent(wish, purchase.wish)) void purchase.change(wish)
  }

  private async askAgain(sale: Sale) {
    // Whatever came of that, the price that is asked for next is hers.
    await sale.reload?.().catch(logIfBug)
    await this.purchase?.preview()
  }

  get phoneRefusal(): string | undefined {
    return this.own.phoneRefusal
  }

  /** The store calls her about her order: the number is kept with her account. */
  async savePhone(phone_number: string) {
    const { own, customer } = this
    this.choose({ phone_number })
    own.phoneRefusal = undefined
    const digits = phoneDigits(phone_number)
    if (!digits || digits === phoneDigits(customer?.phone_number ?? '')) return
    try {
      await customerStore().changePhoneNumber(normalizePhone(phone_number))
    } catch (reason) {
      own.phoneRefusal = failureText(reason)
    }
  }

  hasForm(answer: AddableAnswer): boolean {
    return this.own.forms[answer] !== undefined
  }

  openForm(answer: AddableAnswer) {
    if (!this.purchase?.isPlacing) this.own.forms[answer] = {}
  }

  /** Whoever has none finds the form open. With what she types there it is hers, also when one turns up. */
  ensureFormOpen(answer: AddableAnswer) {
    this.own.forms[answer] ??= {}
  }

  closeForm(answer: AddableAnswer) {
    delete this.own.forms[answer]
  }

  async addCard(tokenized: string | Promise<string>) {
    await this.add('credit_card', async own => {
      const nonce = await tokenized
      // The processor may take its time: whoever has come since gets no card that is not hers.
      if (this.own !== own) return
      const card = await addCardToAccount(nonce)
      tracker().trackEvent('Customer', 'addCreditCard', own.id)
      return card
    })
  }

  async addAddress(typed: AddressRecord) {
    await this.add('address', async own => {
      const address = await addAddressToAccount(typed)
      tracker().trackEvent('Customer', 'addDeliveryAddress', own.id)
      return address
    })
  }

  /** Closes the form and chooses what was stored, unless she has closed that form in the meantime. */
  private async add<Name extends AddableAnswer>(
    name: Name,
    store: (own: Hers) => Promise<CheckoutData[Name]>,
  ) {
    const { own } = this
    this.ensureFormOpen(name)
    const form = own.forms[name]
    const stored = await store(own)
    if (!stored || this.own !== own || own.forms[name] !== form) return
    this.closeForm(name)
    this.choose({ [name]: stored })
  }
}

/** The last one for each thing. */
const stores = new Map<string, CheckoutStore>()

/**
 * A checkout of its own for each element. But a page may draw its element anew while an order is under
 * way, or the shopper comes back to it: she shall see what becomes of that one.
 */
export function checkoutStoreFor({
  merchantId,
  context,
  contextId,
}: CheckoutTarget): CheckoutStore {
  const key = JSON.stringify([merchantId, context, contextId])
  const last = stores.get(key)
  const store = last?.purchase?.isPlacing
    ? last
    : new CheckoutStore({ merchantId, context, contextId })
  stores.set(key, store)
  return store
}

/** What she has chosen, as it is now. She may have removed it; or it is so new that nobody has told yet. */
function stillHers<Thing>(
  chosen: Thing | undefined,
  hers: readonly Thing[],
  id: keyof Thing,
  isNews = false,
): Thing | undefined {
  return chosen && (hers.find(thing => thing[id] === chosen?.[id]) ?? (isNews ? undefined : chosen))
}
