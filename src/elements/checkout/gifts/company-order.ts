import { type ApiResult, succeeded } from '../../../client/api-result'
import { dataOrThrow } from '../../../client/data-or-throw'
import { failureText } from '../../../client/failure-text'
import { corporateOrders } from '../../../client/operations/without-cart'
import type { CorporateOrderRecord } from '../../../client/records/corporate-order'
import { CorporateCartContent } from '../../../models/corporate-cart-content'
import { CorporateOrderModel } from '../../../models/corporate-order'
import { GiftsSeller, type GiftsWish, giftsWish } from '../../../models/purchase/gifts-seller'
import { Purchase } from '../../../models/purchase/purchase'
import { logIfBug } from '../../../tools/bugs'
import { announceChange } from '../../../tools/changes'
import { oneAfterAnother } from '../../../tools/one-after-another'
import { singleFlight } from '../../../tools/single-flight'
import { actions } from '../../services/actions'
import { reloadCart } from '../../services/cart'
import { throughSite } from '../../services/orvix-api'
import { RecipientDraft } from './recipient-draft'
import { readRecipients } from './recipients-file'

const backend = throughSite({ corporateOrders }).corporateOrders

/** The store refuses a price that has changed since the gift was put into the cart: the new one has to show. */
const placeOrder: typeof backend.placeOrder = async (...order) => {
  const answer = await backend.placeOrder(...order)
  if (answer && !succeeded(answer)) await reloadCart()
  return answer
}

const REPLACED =
  'Your list of recipients was replaced in another window, and your last change is not in it. Please look at it again.'

/** A file that the shopper has chosen. */
export type RecipientsFile = Pick<File, 'name' | 'arrayBuffer'>

/**
 * One shopper's order of gifts, from its list of recipients until it is placed. It leaves with her, and
 * so does whatever is still on its way to it.
 */
export class CompanyOrder {
  seller?: GiftsSeller
  purchase?: Purchase<GiftsWish, CorporateOrderRecord>
  /** Why the order could not be had. */
  failure = ''
  /** The file whose recipients these are, where it was read on this page. */
  uploadedFileName = ''
  isUploading = false
  isSaving = false
  /** Whose change the store did not take, as the last of all that were to be saved. */
  refusedDraft?: RecipientDraft

  private hasBegun = false
  private said = ''
  private known: readonly RecipientDraft[] = []
  private knownOf?: CorporateOrderModel
  private readonly changes = oneAfterAnother()
  private priced: unknown[] = []

  constructor(
    private readonly merchantId: string,
    private readonly customerId: string,
    private readonly isHere: () => boolean,
  ) {}

  get model(): CorporateOrderModel | undefined {
    return this.seller?.order
  }

  /** One for each recipient, in their order. */
  get drafts(): readonly RecipientDraft[] {
    if (this.model !== this.knownOf) this.known = draftsOf(this.model, this.known)
    this.knownOf = this.model
    return this.known
  }

  /** Nothing of it can be changed any more, or for the moment. */
  get isLocked(): boolean {
    return Boolean(this.purchase?.isPlacing || this.placed)
  }

  /** The order that the store has taken, however this page has learned of it. */
  get placed(): { id: string } | undefined {
    return this.purchase?.order ?? (this.model?.isPlaced ? this.model : undefined)
  }

  readonly load = singleFlight(async () => {
    this.failure = ''
    try {
      await this.ask(() => backend.getCurrentOrder(this.merchantId))
    } catch (reason) {
      this.failure = failureText(reason)
      this.tell(reason)
    }
  })

  /** Answers whether the file's recipients are those of the order now. */
  readonly upload = singleFlight(async (file: RecipientsFile): Promise<boolean> => {
    this.isUploading = true
    try {
      const recipients = readRecipients(await file.arrayBuffer())
      // What is placed stays as it is: these are for the next order.
      if (!this.model || this.placed) await this.ask(() => backend.getCurrentOrder(this.merchantId))
      const { id, peopleMark } = this.model!
      try {
        await this.ask(() => backend.uploadRecipients(this.merchantId, id, recipients))
      } catch (reason) {
        // Perhaps only the answer is lost, and nobody shall stand there twice.
        if (isRefusal(reason)) throw reason
        await this.ask(() => backend.get(this.merchantId, id))
        if (this.model!.peopleMark === peopleMark) throw reason
      }
      this.uploadedFileName = file.name
      return true
    } catch (reason) {
      this.tell(reason)
      return false
    } finally {
      this.isUploading = false
      announceChange()
    }
  })

  /** Answers whether the store has all that was typed when it was called. */
  save(draft: RecipientDraft): Promise<boolean> {
    draft.saving ??= this.send(draft).finally(() => {
      draft.saving = undefined
    })
    return draft.saving
  }

  private async send(draft: RecipientDraft): Promise<boolean> {
    const { typed, changes, recipient } = draft
    draft.refusal = ''
    try {
      const { id } = this.model!
      await this.ask(() => backend.updateRecipient(this.merchantId, id, recipient.id, changes))
      draft.markSaved(typed)
      return true
    } catch (reason) {
      draft.refusal = failureText(reason)
      if (isRefusal(reason)) await this.reload()
      return false
    }
  }

  /** She may have another list since, from another window or device. */
  readonly reload = singleFlight(async () => {
    const { model, drafts, isLocked, isUploading } = this
    if (!model || isLocked || isUploading) return
    // Nobody has asked for it: without an answer all stays.
    await this.ask(() => backend.get(this.merchantId, model.id)).catch(logIfBug)
    const isLost = drafts.some(draft => draft.isChanged && !this.drafts.includes(draft))
    if (isLost) this.tell(new Error(REPLACED))
    announceChange()
  })

  /** One after the other, up to the first that the store refuses. Answers whether it has them all. */
  readonly saveAll = singleFlight(async (): Promise<boolean> => {
    this.isSaving = true
    this.refusedDraft = undefined
    for (;;) {
      const draft = this.drafts.find(({ isChanged }) => isChanged)
      if (draft && (await this.save(draft))) continue
      this.refusedDraft = draft
      this.isSaving = false
      return !draft
    }
  })

  async place() {
    const { purchase } = this
    this.said = ''
    await purchase?.confirm(purchase.state === 'unanswered')
    if (!purchase || purchase.isPriced || this.placed) return
    // The price is worked out here: what remains of a failure are its words.
    this.said = purchase.problem
    await purchase.preview()
  }

  /** Why it is not placed, or what else she has to know of it. */
  get problem(): string {
    const { purchase, said } = this
    if (purchase?.isPlacing || (this.placed && !purchase?.order)) return ''
    return purchase?.problem || said
  }

  /** Whenever it is drawn: has the purchase follow what the cart holds, and who gets it. */
  updatePurchase(cart: CorporateCartContent) {
    const { model, purchase } = this
    if (!this.hasBegun) void this.load()
    this.hasBegun = true
    if (!model || !purchase || purchase.isPlacing) return
    if (this.priced[0] === cart && this.priced[1] === model) return
    this.priced = [cart, model]
    // This price is worked out here: no answer has the screen drawn again with it.
    void purchase.change(giftsWish(cart, model)).then(announceChange)
  }

  /** Each answer is the whole order: the next question waits for it. */
  private async ask(question: () => Promise<ApiResult<CorporateOrderRecord>>) {
    const record = await this.changes(async () => {
      if (!this.isHere()) throw new Error('You have signed out.')
      return dataOrThrow(question())
    })
    if (!record?.id) throw record
    const order = new CorporateOrderModel(record)
    if (this.model?.id === order.id) this.seller!.order = order
    else this.open(order)
  }

  private open(order: CorporateOrderModel) {
    const { merchantId, customerId: id } = this
    this.seller = new GiftsSeller({ ...backend, placeOrder }, merchantId, id, order)
    const buyer = () => (this.isHere() ? { id, card: '' } : undefined)
    this.purchase = new Purchase(this.seller, giftsWish(new CorporateCartContent(), order), buyer)
    this.uploadedFileName = ''
  }

  private tell(reason: unknown) {
    if (this.isHere()) actions.showMessage('Error', failureText(reason))
  }
}

function isRefusal(reason: unknown): boolean {
  return Object(reason).result !== undefined
}

/** What was typed about somebody stays while the store knows her. */
function draftsOf(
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
