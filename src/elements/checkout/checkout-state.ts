import { tracker } from '../../bridge/analytics/analytics-dispatcher'
import { failureCode, failureText } from '../../client/failure-text'
import type { AddressRecord } from '../../client/records/address'
import type { OfferType } from '../../client/records/search'
import type { CustomerOrNull } from '../../models/customer-store'
import { customerStore } from '../../models/customer-store'
import { Purchase } from '../../models/purchase/purchase'
import { normalizePhone, phoneDigits } from '../../pieces/field-rules'
import { logIfBug } from '../../tools/bugs'
import type { PublicText } from '../../tools/public-text'
import { sameContent } from '../../tools/same-content'
import { addAddressToAccount, addCardToAccount } from '../services/add-to-account'
import { shopper } from '../services/shopper'
import { ANSWER_RULES } from './answer-rules'
import { ANSWERS_ABOUT_SHOPPER, type CheckoutAnswers } from './checkout-answers'
import { keepConfirmedOrder, takeOrderBeforeLoad } from './order-before-load'
import { getCheckoutVariant } from './sales/checkout-variant'
import type {
  CheckoutVariant,
  ItemForSale,
  ItemOptions,
  PlacedOrder,
  StepKey,
} from './sales/item-for-sale'

export interface ItemReference {
  merchantId?: string
  /** The kind of item: "event", "gift-card" or "wine-club". */
  context?: string
  /** The item's id. */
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
   * False until the shopper has signed in and the item has loaded. In a wine club's checkout, the steps after
   * the first also wait until the shopper has chosen pick-up, delivery or shipping.
   */
  canOpen: boolean
  isOpen: boolean
  /** Whether the "Buy" button waits for this answer. */
  needsAnswer: boolean
}

/**
 * Shown after a failed order, if its card or address is no longer in the account. The shopper may have removed
 * it on another device, which the store's own message doesn't explain. These texts don't ask the shopper to buy
 * again, because the store may have the order although its answer was lost.
 */
const REMOVED_FROM_ACCOUNT_TEXTS = {
  credit_card: 'This card is no longer in your account. Please choose how you want to pay.',
  address: 'This address is no longer in your account. Please choose another one.',
}

export type AddressOrCard = 'address' | 'credit_card'

/**
 * The options until the item has loaded. A wine club's checkout leaves out a step if its list is missing, but
 * not if the list is empty. So until then, it shows every step that the club may need.
 */
const PLACEHOLDER_OPTIONS: ItemOptions = { fulfillers: [], plans: [], membershipLengths: [] }

/** What the checkout keeps for one shopper. Another shopper gets a new object. */
class ShopperState {
  readonly answers: CheckoutAnswers = {}
  /**
   * The open forms for a new address and a new card. A form gets a new object each time it opens. This shows,
   * when a card has been saved, whether the shopper has closed its form during the request.
   */
  readonly openForms: Partial<Record<AddressOrCard, object>> = {}
  /**
   * The open step, or null if all are closed. Until the shopper opens or closes a step, this is undefined,
   * and the first step is open.
   */
  openStep?: StepKey | null
  /** Why the shopper's phone number wasn't saved. */
  phoneError?: string
  removedFromAccount?: keyof typeof REMOVED_FROM_ACCOUNT_TEXTS
  /**
   * The customer's record at the time of the shopper's last choice. A chosen card that is missing in this
   * record may be new. If a later record lacks the card, the card was removed.
   */
  customerAtLastAnswer?: CustomerOrNull

  constructor(readonly id?: string) {}
}

/**
 * The last choice of pick-up, delivery or shipping on this page. The next wine club's checkout starts with it.
 */
let lastOfferType: OfferType | undefined

/**
 * The state and the logic of the checkout of one item. Views read it in each render, and call `updatePurchase`
 * afterwards.
 */
export class CheckoutState {
  /** The item, its options, and the calls that sell it. Undefined until the item has loaded. */
  item?: ItemForSale
  /** The payment: the price, whether the order is placed, and why not. */
  purchase?: Purchase<object, PlacedOrder>
  /** Whether the store doesn't have the item. */
  isNotFound = false
  /** Why the request for the item has failed, as a text for the shopper. */
  loadFailure = ''

  private readonly variant: CheckoutVariant
  private readonly orderBeforeLoad: ReturnType<typeof takeOrderBeforeLoad>
  /** The answers that stay when the shopper signs out, like the number of tickets. */
  private readonly itemAnswers: CheckoutAnswers = {}
  private lastShopperState = new ShopperState()
  /** The id of the shopper for whom the item has loaded last; null for a guest. */
  private loadedForShopperId?: string | null

  constructor(private readonly itemReference: ItemReference) {
    this.variant = getCheckoutVariant(itemReference.context)
    this.orderBeforeLoad = takeOrderBeforeLoad(itemReference.contextId)
  }

  get notFoundText(): string {
    return this.variant.notFoundText
  }

  get customer(): CustomerOrNull | undefined {
    return shopper.customer
  }

  readonly load = async () => {
    this.isNotFound = false
    this.loadFailure = ''
    void shopper.load()
    const { merchantId = '', contextId = '' } = this.itemReference
    try {
      const item = await this.variant.findItem(merchantId, contextId)
      if (item) return this.preparePurchase(item)
      this.isNotFound = true
      tracker().trackException(this.variant.notFoundAnalyticsText as PublicText, true)
    } catch (reason) {
      this.loadFailure = failureText(reason)
      tracker().trackException(failureCode(reason), true)
    }
  }

  private preparePurchase(item: ItemForSale) {
    this.item = item
    this.purchase = new Purchase(item.purchaseApi, item.toSelection(this.allAnswers), () => {
      const { id } = this.customer ?? {}
      return id ? { id, card: this.allAnswers.credit_card?.token } : undefined
    })
    void this.purchase.loadPrices()
    item.trackBeginCheckout()
  }

  /** The state of the current shopper. */
  private get shopperState(): ShopperState {
    const id = this.customer?.id
    if (this.lastShopperState.id !== id) this.lastShopperState = new ShopperState(id)
    return this.lastShopperState
  }

  get options(): ItemOptions {
    return this.item?.options ?? {}
  }

  /** All answers: what the shopper has chosen, the data of the account, and defaults. */
  get allAnswers(): CheckoutAnswers {
    const { customer, shopperState, item } = this
    const { creditCards = [], allAddresses = [], default_address, phone_number } = customer ?? {}
    const home = default_address?.full_address ? default_address : undefined
    const { address, credit_card } = shopperState.answers
    const isRecordNewer = shopperState.customerAtLastAnswer !== customer
    // If the chosen card or address was removed from the account, the shopper has to choose again. The default
    // card is used only if they have never chosen one.
    const chosenAddress = address
      ? findInAccount(address, allAddresses, 'id', isRecordNewer)
      : findInAccount(home, allAddresses, 'id')
    const chosenCard = credit_card
      ? findInAccount(credit_card, creditCards, 'token', isRecordNewer)
      : creditCards.find(({ isDefault }) => isDefault)
    return {
      ...this.itemAnswers,
      ...item?.getValidAnswers({ offer_type: lastOfferType, ...this.itemAnswers }),
      phone_number,
      ...shopperState.answers,
      // While the form for a new address or card is open, nothing is chosen, so that the "Buy" button waits for
      // the new one.
      address: shopperState.openForms.address ? undefined : chosenAddress,
      credit_card: shopperState.openForms.credit_card ? undefined : chosenCard,
      customerData: customer,
    }
  }

  /** Stores answers of the shopper. Does nothing while an order is being placed. */
  setAnswers(answers: CheckoutAnswers) {
    if (this.purchase?.isOrdering) return
    const { shopperState } = this
    if (answers.offer_type) lastOfferType = answers.offer_type
    for (const [name, answer] of Object.entries(answers))
      Object.assign(
        ANSWERS_ABOUT_SHOPPER.includes(name) ? shopperState.answers : this.itemAnswers,
        {
          [name]: answer,
        },
      )
    shopperState.customerAtLastAnswer = this.customer
    // Loads the new price at once, and not only after the next render.
    this.updatePurchase()
  }

  get steps(): CheckoutStep[] {
    const { allAnswers, options, shopperState } = this
    const isReady = Boolean(this.customer && this.item)
    const waitsForFirst = Boolean(options.offerTypes) && !allAnswers.offer_type
    const questions = this.variant.getStepQuestions(allAnswers, options)
    const possible = this.item
      ? questions
      : this.variant.getStepQuestions(allAnswers, PLACEHOLDER_OPTIONS)
    return (Object.keys(possible) as StepKey[]).map((key, index) => {
      const { summary, needsAnswer } = ANSWER_RULES[key]
      const canOpen = isReady && (index === 0 || !waitsForFirst)
      return {
        key,
        title: (canOpen && summary?.(allAnswers, options)) || (questions[key] ?? ''),
        canOpen,
        isOpen:
          canOpen &&
          (shopperState.openStep === undefined ? index === 0 : shopperState.openStep === key),
        needsAnswer: canOpen && Boolean(needsAnswer?.(allAnswers, options)),
      }
    })
  }

  /** Opens a step, and closes the step that was open. If the given step is open, only closes it. */
  toggle({ key, isOpen }: CheckoutStep) {
    this.shopperState.openStep = isOpen ? null : key
  }

  get canBuy(): boolean {
    return Boolean(this.purchase?.canConfirm) && !this.steps.some(({ needsAnswer }) => needsAnswer)
  }

  readonly buy = async () => {
    this.updatePurchase()
    const { purchase, item } = this
    if (!item || !purchase || !this.canBuy) return
    const { allAnswers, shopperState } = this
    shopperState.removedFromAccount = undefined
    await purchase.confirm(purchase.orderingState === 'unanswered')
    const { order } = purchase
    if (order) {
      const itemId = this.itemReference.contextId ?? ''
      const customerId = this.customer?.id ?? ''
      keepConfirmedOrder({ itemId, customerId, orderNumber: order.number ?? order.id })
      return item.trackPurchase(order)
    }
    if (!purchase.problem) return
    tracker().trackException('Order refused', false)
    await this.checkAccountAfterRefusal(shopperState, allAnswers)
  }

  /**
   * Loads the account again after a failed order. If the card or the address is gone, opens its step, so that
   * the shopper chooses another one.
   */
  private async checkAccountAfterRefusal(
    shopperState: ShopperState,
    { credit_card, address }: CheckoutAnswers,
  ) {
    await shopper.reload()
    const { creditCards = [], allAddresses = [] } = this.customer ?? {}
    if (credit_card && !findInAccount(credit_card, creditCards, 'token', true))
      shopperState.removedFromAccount = 'credit_card'
    else if (address && !findInAccount(address, allAddresses, 'id', true))
      shopperState.removedFromAccount = 'address'
    if (shopperState.removedFromAccount) shopperState.openStep = shopperState.removedFromAccount
  }

  /** The number of the placed order, also if the page has loaded again since. */
  get orderNumber(): string | undefined {
    const { purchase, orderBeforeLoad, customer } = this
    if (purchase?.order) return purchase.order.number ?? purchase.order.id
    return orderBeforeLoad.customerId === customer?.id ? orderBeforeLoad.orderNumber : undefined
  }

  /** Why nothing can be bought, or why the last order has failed. */
  get problem(): string {
    const { purchase, shopperState } = this
    const { removedFromAccount } = shopperState
    const problem = purchase?.problem ?? ''
    return removedFromAccount && !purchase?.isOrdering
      ? `${REMOVED_FROM_ACCOUNT_TEXTS[removedFromAccount]} ${problem}`.trim()
      : problem
  }

  /** Loads the new price if the answers have changed, and the item if a shopper has signed in or out. */
  updatePurchase() {
    const { item, purchase, customer } = this
    if (!item || !purchase) return
    const id = customer === undefined ? undefined : (customer?.id ?? null)
    if (id !== undefined && id !== this.loadedForShopperId) {
      if (this.loadedForShopperId !== undefined) void this.reloadItem(item)
      this.loadedForShopperId = id
    }
    const selection = item.toSelection(this.allAnswers)
    if (!sameContent(selection, purchase.selection)) void purchase.changeSelection(selection)
  }

  private async reloadItem(item: ItemForSale) {
    // Even if this fails, the price for the current shopper has to load.
    await item.reload?.().catch(logIfBug)
    await this.purchase?.loadPrices()
  }

  get phoneError(): string | undefined {
    return this.shopperState.phoneError
  }

  /** Saves the phone number in the shopper's account, because the store may call about the order. */
  async savePhone(phone_number: string) {
    const { shopperState, customer } = this
    this.setAnswers({ phone_number })
    shopperState.phoneError = undefined
    const digits = phoneDigits(phone_number)
    if (!digits || digits === phoneDigits(customer?.phone_number ?? '')) return
    try {
      await customerStore().changePhoneNumber(normalizePhone(phone_number))
    } catch (reason) {
      shopperState.phoneError = failureText(reason)
    }
  }

  isFormOpen(answer: AddressOrCard): boolean {
    return this.shopperState.openForms[answer] !== undefined
  }

  openForm(answer: AddressOrCard) {
    if (!this.purchase?.isOrdering) this.shopperState.openForms[answer] = {}
  }

  /**
   * Marks the form as open while the shopper types. An account without cards shows the form unopened. If
   * another window then adds a card, the list of cards would replace the form and the typed text.
   */
  ensureFormOpen(answer: AddressOrCard) {
    this.shopperState.openForms[answer] ??= {}
  }

  closeForm(answer: AddressOrCard) {
    delete this.shopperState.openForms[answer]
  }

  async addCard(tokenized: string | Promise<string>) {
    await this.add('credit_card', async shopperState => {
      const nonce = await tokenized
      // The payment processor can be slow. If another shopper has signed in meanwhile, the card must not be
      // added to that account.
      if (this.shopperState !== shopperState) return
      const card = await addCardToAccount(nonce)
      tracker().trackEvent('Customer', 'addCreditCard', shopperState.id as PublicText)
      return card
    })
  }

  async addAddress(typed: AddressRecord) {
    await this.add('address', async shopperState => {
      const address = await addAddressToAccount(typed)
      tracker().trackEvent('Customer', 'addDeliveryAddress', shopperState.id as PublicText)
      return address
    })
  }

  /**
   * Adds a card or an address to the account, chooses it for this order, and closes its form. If the shopper
   * has already closed the form or signed out, the new card or address isn't chosen.
   */
  private async add<Name extends AddressOrCard>(
    name: Name,
    send: (shopperState: ShopperState) => Promise<CheckoutAnswers[Name]>,
  ) {
    const { shopperState } = this
    this.ensureFormOpen(name)
    const form = shopperState.openForms[name]
    const stored = await send(shopperState)
    if (!stored || this.shopperState !== shopperState || shopperState.openForms[name] !== form)
      return
    this.closeForm(name)
    this.setAnswers({ [name]: stored })
  }
}

const lastCheckoutStates = new Map<string, CheckoutState>()

/**
 * Returns a new `CheckoutState`, unless an order for the same item is being placed. Some pages create the
 * element again during an order, and the new element then shows the result of that order.
 */
export function getCheckoutState({ merchantId, context, contextId }: ItemReference): CheckoutState {
  const key = JSON.stringify([merchantId, context, contextId])
  const last = lastCheckoutStates.get(key)
  const checkoutState = last?.purchase?.isOrdering
    ? last
    : new CheckoutState({ merchantId, context, contextId })
  lastCheckoutStates.set(key, checkoutState)
  return checkoutState
}

/**
 * Returns the chosen card or address as the customer's record has it. If a record newer than the choice lacks
 * it, it was removed, and the result is undefined. An older record may not have it yet: the result is `chosen`.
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
