import type { CartContent } from '../../../bridge/cart-calls'
import { CorporateCartContent } from '../../../models/corporate-cart-content'
import type { KnownCustomer } from '../../../models/customer-store'
import { cart } from '../../services/cart'
import { shopper } from '../../services/shopper'
import { CompanyOrder, type RecipientsFile } from './company-order'

const STEPS = ['choose_gift', 'add_recipients', 'edit_details', 'payment'] as const
export type StepName = (typeof STEPS)[number]

export interface StepTab {
  value: StepName
  title: string
  /** How far it has come, as in "3 Recipients". */
  subtitle: string
  isDone: boolean
  disabled: boolean
}

/** So many recipients more show at a time: each has nine fields. */
const MORE = 12

/** A company's gifts, from the bottle to the order, without a screen. */
export class CorporateOrdersStore {
  /** How many recipients the shopper has come to. */
  private shownRecipients = MORE
  private chosen: StepName = 'choose_gift'
  private hers?: CompanyOrder
  private herId?: string
  private content?: CartContent
  private gifts = new CorporateCartContent()

  constructor(private readonly merchantId: string) {}

  get customer(): KnownCustomer | undefined {
    return shopper.customer
  }

  /** Each shopper has her own; it goes with her. */
  get order(): CompanyOrder | undefined {
    const id = this.customer?.id
    if (id === this.herId) return this.hers
    this.herId = id
    this.chosen = 'choose_gift'
    this.shownRecipients = MORE
    this.hers = id
      ? new CompanyOrder(this.merchantId, id, () => this.customer?.id === id)
      : undefined
    return this.hers
  }

  get cart(): CorporateCartContent {
    const { cartContent } = cart()
    if (cartContent !== this.content) this.gifts = new CorporateCartContent(cartContent)
    this.content = cartContent
    return this.gifts
  }

  get step(): StepName {
    return this.order ? this.chosen : 'choose_gift'
  }

  get tabs(): StepTab[] {
    const { order, cart } = this
    const people = order?.model?.numberOfRecipients ?? 0
    const isKnown = Boolean(order?.model)
    const hasPeople = people > 0
    return [
      {
        value: 'choose_gift',
        title: '1. CHOOSE A GIFT',
        subtitle: counted(cart.numberOfProducts, 'Product'),
        isDone: isKnown && cart.hasProducts,
        disabled: false,
      },
      {
        value: 'add_recipients',
        title: '2. ADD RECIPIENTS',
        subtitle: counted(people, 'Recipient'),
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
        isDone: Boolean(order?.placed),
        disabled: !hasPeople,
      },
    ]
  }

  readonly goOn = () => this.select(STEPS[STEPS.indexOf(this.step) + 1]!)
  readonly goBack = () => this.select(STEPS[STEPS.indexOf(this.step) - 1]!)

  /** Nobody pays for gifts that go to old addresses: what is typed is saved first. */
  readonly select = async (step: StepName) => {
    const { order, chosen } = this
    const isSaved = step !== 'payment' || !order || order.isLocked || (await order.saveAll())
    // She may have gone elsewhere in the meantime.
    if (order !== this.order || chosen !== this.chosen) return
    this.chosen = isSaved ? step : 'edit_details'
    const refused = order?.refusedDraft ? order.drafts.indexOf(order.refusedDraft) + 1 : 0
    this.shownRecipients = Math.max(this.shownRecipients, refused)
  }

  /** As a list that grows while one scrolls; all of them are here. */
  readonly recipients = {
    getResults: () => this.order?.drafts.slice(0, this.shownRecipients) ?? [],
    fetchResults: async () => {
      this.shownRecipients += MORE
    },
    tryAgain: async () => {},
    hasFailed: () => false,
    isCallInProgress: () => false,
  }

  readonly upload = async (file: RecipientsFile) => {
    const { order } = this
    if (!(await order?.upload(file)) || order !== this.order) return
    this.shownRecipients = MORE
    if (this.chosen === 'add_recipients') this.chosen = 'edit_details'
  }

  get canPlace(): boolean {
    const { order, cart } = this
    return Boolean(cart.hasProducts && order?.model?.hasRecipients && order.purchase?.canConfirm)
  }

  readonly placeOrder = () => {
    this.updatePurchase()
    if (this.canPlace) void this.order?.place()
  }

  begin() {
    void shopper.load()
    void this.order?.reload()
    this.updatePurchase()
  }

  /** After each drawing. */
  updatePurchase() {
    this.order?.updatePurchase(this.cart)
  }
}

const stores = new Map<string, CorporateOrdersStore>()

/** A page may draw its element anew: the shopper goes on where she was, until her order is placed. */
export function corporateOrdersStoreFor(merchantId: string): CorporateOrdersStore {
  const last = stores.get(merchantId)
  const store = last && !last.order?.placed ? last : new CorporateOrdersStore(merchantId)
  stores.set(merchantId, store)
  return store
}

function counted(count: number, thing: string): string {
  if (!count) return ''
  return `${count} ${thing}${count > 1 ? 's' : ''}`
}
