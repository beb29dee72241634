import type { CartContent } from '../../../bridge/cart-calls'
import { CorporateCartContent } from '../../../models/corporate-cart-content'
import type { CustomerOrNull } from '../../../models/customer-store'
import { cart } from '../../services/cart'
import { shopper } from '../../services/shopper'
import { CompanyGiftsOrder, type RecipientsFile } from './company-gifts-order'
import { giftsInCart } from './gifts-in-cart'

const STEPS = ['choose_gift', 'add_recipients', 'edit_details', 'payment'] as const
export type StepName = (typeof STEPS)[number]

export interface StepTab {
  value: StepName
  title: string
  /** The progress of the step, like "3 Recipients". */
  subtitle: string
  isDone: boolean
  disabled: boolean
}

/**
 * How many more recipients show each time the shopper reaches the end of the list. Each recipient has nine
 * fields, so hundreds of them at once would be slow.
 */
const RECIPIENTS_PER_PAGE = 12

/** The state and the logic of the wizard with which a company sends gifts to many people. */
export class GiftWizard {
  private shownRecipientCount = RECIPIENTS_PER_PAGE
  private chosenStep: StepName = 'choose_gift'
  private currentOrder?: CompanyGiftsOrder
  private orderShopperId?: string
  private cachedCartSource?: CartContent
  private cachedCart = new CorporateCartContent()

  constructor(private readonly merchantId: string) {}

  get customer(): CustomerOrNull | undefined {
    return shopper.customer
  }

  /**
   * The current shopper's order. After another shopper has signed in, reading this property starts the wizard
   * with a new order.
   */
  get order(): CompanyGiftsOrder | undefined {
    const id = this.customer?.id
    if (id === this.orderShopperId) return this.currentOrder
    this.orderShopperId = id
    this.chosenStep = 'choose_gift'
    this.shownRecipientCount = RECIPIENTS_PER_PAGE
    this.currentOrder = id
      ? new CompanyGiftsOrder(this.merchantId, id, () => this.customer?.id === id)
      : undefined
    return this.currentOrder
  }

  get cart(): CorporateCartContent {
    const { cartContent } = cart()
    // After the order, the gifts leave the cart, but the wizard still shows what was ordered.
    const isOrdered = this.order?.placedOrder && this.cachedCart.hasProducts
    if (isOrdered) return this.cachedCart
    if (cartContent !== this.cachedCartSource)
      this.cachedCart = new CorporateCartContent(cartContent)
    this.cachedCartSource = cartContent
    return this.cachedCart
  }

  get step(): StepName {
    return this.order ? this.chosenStep : 'choose_gift'
  }

  /** The steps through which the browser's back button leads. After the order there is nothing to undo. */
  get undoableSteps(): readonly StepName[] {
    return this.order?.placedOrder ? [] : STEPS.slice(0, STEPS.indexOf(this.step))
  }

  get tabs(): StepTab[] {
    const { order, cart } = this
    const people = order?.savedOrder?.numberOfRecipients ?? 0
    const isKnown = Boolean(order?.savedOrder)
    const hasPeople = people > 0
    return [
      {
        value: 'choose_gift',
        title: '1. CHOOSE A GIFT',
        subtitle: countText(cart.numberOfProducts, 'Product'),
        isDone: isKnown && cart.hasProducts,
        disabled: false,
      },
      {
        value: 'add_recipients',
        title: '2. ADD RECIPIENTS',
        subtitle: countText(people, 'Recipient'),
        isDone: hasPeople,
        disabled: !isKnown,
      },
      {
        value: 'edit_details',
        title: '3. EDIT DETAILS',
        subtitle: '',
        isDone: hasPeople,
        disabled: !hasPeople,
      },
      {
        value: 'payment',
        title: '4. PAYMENT',
        subtitle: '',
        isDone: Boolean(order?.placedOrder),
        disabled: !hasPeople,
      },
    ]
  }

  readonly goForward = () => this.openStep(STEPS[STEPS.indexOf(this.step) + 1]!)
  readonly goBack = () => this.openStep(STEPS[STEPS.indexOf(this.step) - 1]!)

  /**
   * Opens a step. Saves all changes before the payment, because otherwise gifts could go to old addresses.
   */
  readonly openStep = async (step: StepName) => {
    const { order, chosenStep } = this
    const isSaved = step !== 'payment' || !order || order.isLocked || (await order.saveAll())
    // The shopper may have opened another step meanwhile.
    if (order !== this.order || chosenStep !== this.chosenStep) return
    this.chosenStep = isSaved ? step : 'edit_details'
    // If the backend has refused a recipient's changes, lengthens the list so that it shows this recipient.
    const refused = order?.refusedDraft ? order.recipientDrafts.indexOf(order.refusedDraft) + 1 : 0
    this.shownRecipientCount = Math.max(this.shownRecipientCount, refused)
  }

  /**
   * Shows more recipients when the shopper scrolls to the end of the list. The page already has all recipients,
   * so this can't fail.
   */
  readonly recipientLoader = {
    getResults: () => this.order?.recipientDrafts.slice(0, this.shownRecipientCount) ?? [],
    fetchResults: async () => {
      this.shownRecipientCount += RECIPIENTS_PER_PAGE
    },
    tryAgain: async () => {},
    hasFailed: () => false,
    isCallInProgress: () => false,
  }

  readonly upload = async (file: RecipientsFile) => {
    const { order } = this
    if (!(await order?.upload(file)) || order !== this.order) return
    this.shownRecipientCount = RECIPIENTS_PER_PAGE
    if (this.chosenStep === 'add_recipients') this.chosenStep = 'edit_details'
  }

  get canPlaceOrder(): boolean {
    const { order, cart } = this
    return Boolean(
      cart.hasProducts && order?.savedOrder?.hasRecipients && order.purchase?.canConfirm,
    )
  }

  readonly placeOrder = async () => {
    this.updateOrderAndPrice()
    const { order } = this
    if (!order || !this.canPlaceOrder) return
    await order.place()
    if (order === this.order && order.purchase?.order) giftsInCart().takeOutOfCart()
  }

  load() {
    void shopper.load()
    void this.order?.reload()
    this.updateOrderAndPrice()
  }

  /** Called after each render, because the gifts in the cart may have changed. */
  updateOrderAndPrice() {
    this.order?.updateOrderAndPrice(this.cart)
  }
}

const wizardByStore = new Map<string, GiftWizard>()

/**
 * Returns the wizard that the shopper has begun at this store. So nothing is lost if the page removes the
 * custom element and adds it again. After an order, returns a new wizard.
 */
export function getGiftWizard(merchantId: string): GiftWizard {
  const last = wizardByStore.get(merchantId)
  const wizard = last && !last.order?.placedOrder ? last : new GiftWizard(merchantId)
  wizardByStore.set(merchantId, wizard)
  return wizard
}

function countText(count: number, thing: string): string {
  if (!count) return ''
  return `${count} ${thing}${count > 1 ? 's' : ''}`
}
