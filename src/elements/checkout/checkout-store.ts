import { tracker } from '../../bridge/analytics/analytics-dispatcher'
import { failureText } from '../../client/failure-text'
import type { AddressRecord } from '../../client/records/address'
import type { OfferType } from '../../client/records/search'
import type { CustomerOrNull } from '../../models/customer-store'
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

/** The item that a merchant's page sells in a checkout element. */
export interface CheckoutTarget {
  merchantId?: string
  /** "event", "gift-card" or "wine-club". */
  context?: string
  contextId?: string
}

/** One question of the checkout. */
export interface CheckoutStep {
  key: StepKey
  /**
   * The question, or the answer in a few words. Empty until it is known whether the item needs this question.
   */
  title: string
  /**
   * False until the shopper has signed in and the sale has loaded. Some questions also need another answer
   * first.
   */
  isOpenable: boolean
  isOpen: boolean
  /** Whether the "Buy" button waits for this answer. */
  isMissing: boolean
}

/**
 * Shown after a refused order, if its card or address is no longer in the account. The shopper may have
 * removed it on another device, and the store's own message doesn't explain that.
 */
const REMOVED_TEXTS = {
  credit_card:
    'This card is no longer in your account. Please choose how you want to pay, and buy again.',
  address: 'This address is no longer in your account. Please choose another one, and buy again.',
}

/** The answers that a shopper can add to the account in a form. */
export type AddableAnswer = 'address' | 'credit_card'

/**
 * With these options, a checkout asks all its questions. Until the sale has loaded, each question takes its
 * room on the page, so that nothing moves later.
 */
const ALL_OPTIONS: Options = { fulfillers: [], plans: [], cycles: [] }

/** What the checkout stores for one shopper. Another shopper gets a new object. */
class ShopperState {
  readonly answers: CheckoutData = {}
  /**
   * The open forms for a new address and a new card. Each time a form opens, its entry is a new object. If the
   * object has changed after a request, the shopper has closed the form meanwhile.
   */
  readonly forms: Partial<Record<AddableAnswer, object>> = {}
  /**
   * The open step, or null if all are closed. Until the shopper opens or closes a step, this is undefined,
   * and the first step is open.
   */
  openStep?: StepKey | null
  phoneRefusal?: string
  /**
   * Tells what was missing if the last order was refused: its card or its address, which is no longer in the
   * account.
   */
  removed?: keyof typeof REMOVED_TEXTS
  /**
   * The customer record when the shopper answered last. Only a later record can show that a card or an
   * address was removed.
   */
  customerAtAnswer?: CustomerOrNull

  constructor(readonly id?: string) {}
}

/** The offer type that was chosen last on this page. The next club starts with it. */
let lastOfferType: OfferType | undefined

/**
 * The data of the checkout of one item. Views read it in each render, and call `updatePurchase` afterwards.
 */
export class CheckoutStore {
  /** The item, its options, and the calls that sell it. Undefined until the item has loaded. */
  sale?: Sale
  /** The payment: the price, whether the order is placed, and why not. */
  purchase?: Purchase<object, PlacedOrder>
  /** Why nothing can be bought: the store doesn't have the item, or the backend hasn't answered. */
  failure?: 'missing' | 'noAnswer'

  private readonly kind: SaleKind
  private readonly answers: CheckoutData = {}
  private lastShopperState = new ShopperState()
  /** The id of the shopper for whom the sale has loaded last; null for a guest. */
  private loadedFor?: string | null

  constructor(private readonly target: CheckoutTarget) {
    this.kind = saleKindOf(target.context)
  }

  get missingText(): string {
    return this.kind.missingText
  }

  get customer(): CustomerOrNull | undefined {
    return shopper.customer
  }

  readonly load = async () => {
    this.failure = undefined
    void shopper.load()
    const { merchantId = '', contextId = '' } = this.target
    try {
      const sale = await this.kind.find(merchantId, contextId)
      if (sale) this.open(sale)
      else this.fail('missing', this.kind.missingError)
    } catch (reason) {
      this.fail('noAnswer', failureText(reason))
    }
  }

  private open(sale: Sale) {
    this.sale = sale
    this.purchase = new Purchase(sale.salesApi, sale.selection(this.data), () => {
      const { id } = this.customer ?? {}
      return id ? { id, card: this.data.credit_card?.token } : undefined
    })
    void this.purchase.loadPrices()
    sale.trackBeginCheckout()
  }

  private fail(failure: CheckoutStore['failure'], reason: string) {
    this.failure = failure
    tracker().trackException(reason, true)
  }

  /** The state of the current shopper. */
  private get shopperState(): ShopperState {
    const id = this.customer?.id
    if (this.lastShopperState.id !== id) this.lastShopperState = new ShopperState(id)
    return this.lastShopperState
  }

  get options(): Options {
    return this.sale?.options ?? {}
  }

  /** All answers: what the shopper has chosen, the data of the account, and defaults. */
  get data(): CheckoutData {
    const { customer, shopperState, sale } = this
    const { creditCards = [], allAddresses = [], default_address, phone_number } = customer ?? {}
    const home = default_address?.full_address ? default_address : undefined
    const { address, credit_card } = shopperState.answers
    const isRecordNewer = shopperState.customerAtAnswer !== customer
    // The default never replaces a card or address that the shopper has chosen. If the chosen one was removed
    // from the account, the shopper has to choose again.
    const chosenAddress = address
      ? findInAccount(address, allAddresses, 'id', isRecordNewer)
      : findInAccount(home, allAddresses, 'id')
    const chosenCard = credit_card
      ? findInAccount(credit_card, creditCards, 'token', isRecordNewer)
      : creditCards.find(({ isDefault }) => isDefault)
    return {
      ...this.answers,
      ...sale?.validAnswers({ offer_type: lastOfferType, ...this.answers }),
      phone_number,
      ...shopperState.answers,
      // While the form for a new address or card is open, the old one isn't used: the "Buy" button waits
      // until the new one is saved.
      address: shopperState.forms.address ? undefined : chosenAddress,
      credit_card: shopperState.forms.credit_card ? undefined : chosenCard,
      customerData: customer,
    }
  }

  /** Stores answers of the shopper. Does nothing while an order is being placed. */
  choose(answers: CheckoutData) {
    if (this.purchase?.isPlacing) return
    const { shopperState } = this
    if (answers.offer_type) lastOfferType = answers.offer_type
    for (const [name, answer] of Object.entries(answers))
      Object.assign(SHOPPER_ANSWERS.includes(name) ? shopperState.answers : this.answers, {
        [name]: answer,
      })
    shopperState.customerAtAnswer = this.customer
    // Updates the price now and not after the next render, because a tap on "Buy" before that would order at
    // the old price.
    this.updatePurchase()
  }

  get steps(): CheckoutStep[] {
    const { data, options, shopperState } = this
    const isReady = Boolean(this.customer && this.sale)
    const waitsForFirst = Boolean(options.offerTypes) && !data.offer_type
    const questions = this.kind.questions(data, options)
    const possible = this.sale ? questions : this.kind.questions(data, ALL_OPTIONS)
    return (Object.keys(possible) as StepKey[]).map((key, index) => {
      const { summary, isMissing } = ANSWERS[key]
      const isOpenable = isReady && (index === 0 || !waitsForFirst)
      return {
        key,
        title: (isOpenable && summary?.(data, options)) || (questions[key] ?? ''),
        isOpenable,
        isOpen:
          isOpenable &&
          (shopperState.openStep === undefined ? index === 0 : shopperState.openStep === key),
        isMissing: isOpenable && Boolean(isMissing?.(data, options)),
      }
    })
  }

  /** Opens or closes a step. Only one is open at a time. */
  toggle({ key, isOpen }: CheckoutStep) {
    this.shopperState.openStep = isOpen ? null : key
  }

  get canBuy(): boolean {
    return Boolean(this.purchase?.canConfirm) && !this.steps.some(({ isMissing }) => isMissing)
  }

  readonly buy = async () => {
    this.updatePurchase()
    const { purchase, sale } = this
    if (!sale || !purchase || !this.canBuy) return
    const { data, shopperState } = this
    shopperState.removed = undefined
    await purchase.confirm(purchase.state === 'unanswered')
    if (purchase.order) return sale.trackPurchase(purchase.order)
    if (!purchase.problem) return
    tracker().trackException(purchase.problem, false)
    await this.findRemoved(shopperState, data)
  }

  /** Finds out after a refusal whether the card or the address is no longer in the account. */
  private async findRemoved(shopperState: ShopperState, { credit_card, address }: CheckoutData) {
    await shopper.reload()
    const { creditCards = [], allAddresses = [] } = this.customer ?? {}
    if (credit_card && !findInAccount(credit_card, creditCards, 'token', true))
      shopperState.removed = 'credit_card'
    else if (address && !findInAccount(address, allAddresses, 'id', true))
      shopperState.removed = 'address'
    if (shopperState.removed) shopperState.openStep = shopperState.removed
  }

  /** Why nothing can be bought, or why the last order has failed. */
  get problem(): string {
    const { removed } = this.shopperState
    return removed && !this.purchase?.isPlacing
      ? REMOVED_TEXTS[removed]
      : (this.purchase?.problem ?? '')
  }

  /** Gives the current answers to the purchase. Loads the sale again if a shopper has signed in or out. */
  updatePurchase() {
    const { sale, purchase, customer } = this
    if (!sale || !purchase) return
    const id = customer === undefined ? undefined : (customer?.id ?? null)
    if (id !== undefined && id !== this.loadedFor) {
      if (this.loadedFor !== undefined) void this.reloadSale(sale)
      this.loadedFor = id
    }
    const selection = sale.selection(this.data)
    if (!sameContent(selection, purchase.selection)) void purchase.changeSelection(selection)
  }

  private async reloadSale(sale: Sale) {
    // Even if this fails, the price for the current shopper has to load.
    await sale.reload?.().catch(logIfBug)
    await this.purchase?.loadPrices()
  }

  get phoneRefusal(): string | undefined {
    return this.shopperState.phoneRefusal
  }

  /** Saves the number in the shopper's account as well, because the store may call about the order. */
  async savePhone(phone_number: string) {
    const { shopperState, customer } = this
    this.choose({ phone_number })
    shopperState.phoneRefusal = undefined
    const digits = phoneDigits(phone_number)
    if (!digits || digits === phoneDigits(customer?.phone_number ?? '')) return
    try {
      await customerStore().changePhoneNumber(normalizePhone(phone_number))
    } catch (reason) {
      shopperState.phoneRefusal = failureText(reason)
    }
  }

  hasForm(answer: AddableAnswer): boolean {
    return this.shopperState.forms[answer] !== undefined
  }

  openForm(answer: AddableAnswer) {
    if (!this.purchase?.isPlacing) this.shopperState.forms[answer] = {}
  }

  /**
   * Keeps the form open when the shopper types in it. If the account has no card or address, the form shows
   * without having been opened, and would close when the account sends one.
   */
  ensureFormOpen(answer: AddableAnswer) {
    this.shopperState.forms[answer] ??= {}
  }

  closeForm(answer: AddableAnswer) {
    delete this.shopperState.forms[answer]
  }

  async addCard(tokenized: string | Promise<string>) {
    await this.add('credit_card', async shopperState => {
      const nonce = await tokenized
      // The payment processor can be slow. If another shopper has signed in meanwhile, the card must not be
      // added to that account.
      if (this.shopperState !== shopperState) return
      const card = await addCardToAccount(nonce)
      tracker().trackEvent('Customer', 'addCreditCard', shopperState.id)
      return card
    })
  }

  async addAddress(typed: AddressRecord) {
    await this.add('address', async shopperState => {
      const address = await addAddressToAccount(typed)
      tracker().trackEvent('Customer', 'addDeliveryAddress', shopperState.id)
      return address
    })
  }

  /**
   * Adds a card or an address to the account, chooses it for this order, and closes its form. If the shopper
   * has already closed the form or signed out, the new card or address isn't chosen.
   */
  private async add<Name extends AddableAnswer>(
    name: Name,
    send: (shopperState: ShopperState) => Promise<CheckoutData[Name]>,
  ) {
    const { shopperState } = this
    this.ensureFormOpen(name)
    const form = shopperState.forms[name]
    const stored = await send(shopperState)
    if (!stored || this.shopperState !== shopperState || shopperState.forms[name] !== form) return
    this.closeForm(name)
    this.choose({ [name]: stored })
  }
}

/** The last `CheckoutStore` for each item. */
const lastCheckouts = new Map<string, CheckoutStore>()

/**
 * Returns a new `CheckoutStore` for an element. While an order for the same item is being placed, returns the
 * existing one, so that the shopper sees the result even if the page has created its element again.
 */
export function checkoutStoreFor({
  merchantId,
  context,
  contextId,
}: CheckoutTarget): CheckoutStore {
  const key = JSON.stringify([merchantId, context, contextId])
  const last = lastCheckouts.get(key)
  const store = last?.purchase?.isPlacing
    ? last
    : new CheckoutStore({ merchantId, context, contextId })
  lastCheckouts.set(key, store)
  return store
}

/**
 * The chosen card or address, as it is in the account now. If the account doesn't list it, either it was
 * removed, or the customer record is older than the choice. Only a newer record (`isRecordNewer`) shows that
 * it was removed.
 */
function findInAccount<Thing>(
  chosen: Thing | undefined,
  accountItems: readonly Thing[],
  id: keyof Thing,
  isRecordNewer = false,
): Thing | undefined {
  return (
    chosen &&
    (accountItems.find(thing => thing[id] === chosen?.[id]) ?? (isRecordNewer ? undefined : chosen))
  )
}
