import { type ApiResult, succeeded } from '../../../client/api-result'
import { dataOrThrow } from '../../../client/data-or-throw'
import { failureText } from '../../../client/failure-text'
import { corporateOrders } from '../../../client/operations/without-cart'
import type { CorporateOrderRecord } from '../../../client/records/corporate-order'
import { CorporateCartContent } from '../../../models/corporate-cart-content'
import { CorporateOrderModel } from '../../../models/corporate-order'
import {
  CompanyGiftsPurchaseApi,
  type GiftsSelection,
  toGiftsSelection,
} from '../../../models/purchase/company-gifts-purchase-api'
import { Purchase } from '../../../models/purchase/purchase'
import { logIfBug } from '../../../tools/bugs'
import { announceChange } from '../../../tools/changes'
import { createSerialRunner } from '../../../tools/create-serial-runner'
import { joinRepeatedCalls } from '../../../tools/join-repeated-calls'
import { actions } from '../../services/actions'
import { createBackendCalls } from '../../services/backend-api'
import { reloadCart } from '../../services/cart'
import { RecipientDraft } from './recipient-draft'
import { readRecipients } from './recipients-file'

const backend = createBackendCalls({ corporateOrders }).corporateOrders

/**
 * The store refuses an order if the price of a gift has changed. After a refusal, the cart loads again, so that
 * the new price shows.
 */
const placeOrder: typeof backend.placeOrder = async (...order) => {
  const answer = await backend.placeOrder(...order)
  if (answer && !succeeded(answer)) await reloadCart()
  return answer
}

const LIST_REPLACED_TEXT =
  'Your list of recipients was replaced in another window, and your last change is not in it. Please look at it again.'

export type RecipientsFile = Pick<File, 'name' | 'arrayBuffer'>

/**
 * A company's order of gifts for many people: the recipients and the payment. Requests that still wait when the
 * shopper signs out are not sent.
 */
export class CompanyGiftsOrder {
  /** Calculates the price and places the order. Its `order` is the order in the backend's latest answer. */
  purchaseApi?: CompanyGiftsPurchaseApi
  purchase?: Purchase<GiftsSelection, CorporateOrderRecord>
  loadError = ''
  uploadedFileName = ''
  isUploading = false
  isSaving = false
  /** The recipient whose changes the store has refused during the last `saveAll`. */
  refusedDraft?: RecipientDraft

  private hasLoadStarted = false
  /**
   * Why the order wasn't placed at the last try. Kept here, because `purchase.problem` is cleared when the
   * price loads again.
   */
  private lastOrderProblem = ''
  /** Kept when the order loads again, because the drafts have the text that the shopper has typed. */
  private lastDrafts: readonly RecipientDraft[] = []
  /** The order for which `lastDrafts` were created. */
  private orderOfLastDrafts?: CorporateOrderModel
  private readonly queue = createSerialRunner()
  /** The gifts and the recipients for which the price was calculated last. */
  private lastPricedInputs: unknown[] = []

  constructor(
    private readonly merchantId: string,
    private readonly customerId: string,
    private readonly isSignedIn: () => boolean,
  ) {}

  /** The order as the backend has it, with the saved list of recipients. */
  get savedOrder(): CorporateOrderModel | undefined {
    return this.purchaseApi?.order
  }

  /** For each recipient, what the shopper has typed and not saved yet. */
  get recipientDrafts(): readonly RecipientDraft[] {
    if (this.savedOrder !== this.orderOfLastDrafts)
      this.lastDrafts = createDrafts(this.savedOrder, this.lastDrafts)
    this.orderOfLastDrafts = this.savedOrder
    return this.lastDrafts
  }

  /** Whether the order can't be changed, because it is being placed or was placed. */
  get isLocked(): boolean {
    return Boolean(this.purchase?.isOrdering || this.placedOrder)
  }

  /** The placed order. Undefined until the order is placed, here or in another window. */
  get placedOrder(): { id: string } | undefined {
    return this.purchase?.order ?? (this.savedOrder?.isPlaced ? this.savedOrder : undefined)
  }

  readonly load = joinRepeatedCalls(async () => {
    this.loadError = ''
    try {
      await this.sendAndUpdateOrder(() => backend.getCurrentOrder(this.merchantId))
    } catch (reason) {
      this.loadError = failureText(reason)
      this.showError(reason)
    }
  })

  /** Uploads a list of recipients. Returns whether the order has these recipients now. */
  readonly upload = joinRepeatedCalls(async (file: RecipientsFile): Promise<boolean> => {
    this.isUploading = true
    try {
      const recipients = readRecipients(await file.arrayBuffer())
      // A placed order can't change, so the uploaded recipients belong to a new order.
      if (!this.savedOrder || this.placedOrder)
        await this.sendAndUpdateOrder(() => backend.getCurrentOrder(this.merchantId))
      const { id, recipientsDigest } = this.savedOrder!
      try {
        await this.sendAndUpdateOrder(() =>
          backend.uploadRecipients(this.merchantId, id, recipients),
        )
      } catch (reason) {
        // Perhaps only the answer was lost: if the list has changed, the upload was successful.
        if (isRefusal(reason)) throw reason
        await this.sendAndUpdateOrder(() => backend.get(this.merchantId, id))
        if (this.savedOrder!.recipientsDigest === recipientsDigest) throw reason
      }
      this.uploadedFileName = file.name
      return true
    } catch (reason) {
      this.showError(reason)
      return false
    } finally {
      this.isUploading = false
      announceChange()
    }
  })

  /**
   * Saves the changes of one recipient. Returns whether the store has accepted them. Text that is typed during
   * the save needs another call afterwards.
   */
  save(draft: RecipientDraft): Promise<boolean> {
    draft.pendingSave ??= this.saveChanges(draft).finally(() => {
      draft.pendingSave = undefined
    })
    return draft.pendingSave
  }

  private async saveChanges(draft: RecipientDraft): Promise<boolean> {
    const { typedFields, changes, recipient } = draft
    draft.refusal = ''
    try {
      const { id } = this.savedOrder!
      await this.sendAndUpdateOrder(() =>
        backend.updateRecipient(this.merchantId, id, recipient.id, changes),
      )
      draft.markSaved(typedFields)
      return true
    } catch (reason) {
      draft.refusal = failureText(reason)
      if (isRefusal(reason)) await this.reload()
      return false
    }
  }

  /**
   * Loads the list of recipients again, because it may have changed in another window or on another device.
   */
  readonly reload = joinRepeatedCalls(async () => {
    const { savedOrder, recipientDrafts, isLocked, isUploading } = this
    if (!savedOrder || isLocked || isUploading) return
    // The shopper hasn't asked for this list, so a failure shows no message.
    await this.sendAndUpdateOrder(() => backend.get(this.merchantId, savedOrder.id)).catch(logIfBug)
    const isLost = recipientDrafts.some(
      draft => draft.isChanged && !this.recipientDrafts.includes(draft),
    )
    if (isLost) this.showError(new Error(LIST_REPLACED_TEXT))
    announceChange()
  })

  /** Saves all changes one after the other, until the store refuses one. Returns whether all were saved. */
  readonly saveAll = joinRepeatedCalls(async (): Promise<boolean> => {
    this.isSaving = true
    this.refusedDraft = undefined
    for (;;) {
      // A recipient who is being saved is checked again after the save, because the shopper may type meanwhile.
      const draft = this.recipientDrafts.find(
        ({ isChanged, pendingSave }) => isChanged || pendingSave,
      )
      if (draft && (await this.save(draft))) continue
      this.refusedDraft = draft
      this.isSaving = false
      return !draft
    }
  })

  async place() {
    const { purchase } = this
    this.lastOrderProblem = ''
    await purchase?.confirm(purchase.orderingState === 'unanswered')
    if (!purchase || purchase.hasCurrentPrices || this.placedOrder) return
    this.lastOrderProblem = purchase.problem
    await purchase.loadPrices()
  }

  /** Why the order wasn't placed, or a warning about the placed order. */
  get orderProblem(): string {
    const { purchase, lastOrderProblem } = this
    if (purchase?.isOrdering || (this.placedOrder && !purchase?.order)) return ''
    return purchase?.problem || lastOrderProblem
  }

  /**
   * Call this after each render. The first call loads the order. Later calls update the price if the gifts or
   * the recipients have changed.
   */
  updateOrderAndPrice(cart: CorporateCartContent) {
    const { savedOrder, purchase } = this
    if (!this.hasLoadStarted) void this.load()
    this.hasLoadStarted = true
    if (!savedOrder || !purchase || purchase.isOrdering) return
    if (this.lastPricedInputs[0] === cart && this.lastPricedInputs[1] === savedOrder) return
    this.lastPricedInputs = [cart, savedOrder]
    // The page is drawn again after each answer of the backend. This price is calculated without the backend,
    // so its change has to be announced.
    void purchase.changeSelection(toGiftsSelection(cart, savedOrder)).then(announceChange)
  }

  /**
   * Sends the requests about the order one after the other. Each answer replaces the whole order, so an older
   * answer that arrives late would undo a newer change.
   */
  private async sendAndUpdateOrder(send: () => Promise<ApiResult<CorporateOrderRecord>>) {
    const record = await this.queue(async () => {
      if (!this.isSignedIn()) throw new Error('You have signed out.')
      return dataOrThrow(send())
    })
    if (!record?.id) throw record
    const order = new CorporateOrderModel(record)
    if (this.savedOrder?.id === order.id) this.purchaseApi!.order = order
    else this.setOrder(order)
  }

  private setOrder(order: CorporateOrderModel) {
    const { merchantId, customerId: id } = this
    this.purchaseApi = new CompanyGiftsPurchaseApi(
      { ...backend, placeOrder },
      merchantId,
      id,
      order,
    )
    const buyer = () => (this.isSignedIn() ? { id, card: '' } : undefined)
    this.purchase = new Purchase(
      this.purchaseApi,
      toGiftsSelection(new CorporateCartContent(), order),
      buyer,
    )
    this.uploadedFileName = ''
  }

  private showError(reason: unknown) {
    if (this.isSignedIn()) actions.showMessage('Error', failureText(reason))
  }
}

/** Whether the backend has answered and refused. Its answer has a `result`; a lost connection has none. */
function isRefusal(reason: unknown): boolean {
  return Object(reason).result !== undefined
}

/** Recipients who already have a draft keep it, with the text that the shopper has typed. */
function createDrafts(
  order: CorporateOrderModel | undefined,
  before: readonly RecipientDraft[],
): RecipientDraft[] {
  const known = new Map(before.map(draft => [draft.recipient.id, draft]))
  return (order?.recipients ?? []).map(recipient => {
    const draft = known.get(recipient.id) ?? new RecipientDraft(recipient)
    draft.recipient = recipient
    return draft
  })
}
