import { succeeded } from '../client/api-result'
import { orvix } from '../client/orvix'
import type { CartSyncAction, CartSyncItem } from '../client/records/cart'
import type { OrderLine } from '../client/records/order'
import { sameId } from '../tools/same-id'
import { service } from '../tools/service'
import { withTimeout } from '../tools/with-timeout'
import { isSigningIn } from './signing-in'

/** The quantity of each option in a cart. The product's id and the add-ons may be missing. */
export type CartQuantities = (Pick<CartSyncItem, 'option_id' | 'quantity'> &
  Partial<CartSyncItem>)[]

/** A change of a store's cart, and the whole cart after it. */
interface CartUpdate {
  action: CartSyncAction
  items: CartSyncItem[]
}

/** The last request that posted a store's cart to the backend. */
interface LastPost {
  action: CartSyncAction
  /** The whole cart. Undefined once somebody has signed in or out: this cart must then not be sent again. */
  items?: CartSyncItem[]
  /** The number of this store's posts that have no answer yet. */
  unansweredCount: number
  /** The backend may have an older cart: the last post may be lost, or an earlier post came after it. */
  needsRepetition?: boolean
  /** The planned repetition of an uncertain post. Until it begins, no second repetition is planned. */
  repetition?: Promise<CartSyncItem[] | undefined>
}

/** Timeout in ms: a post that takes longer counts as lost. */
const POST_TIMEOUT_MS = 4_000

/** The pause in ms before an uncertain post is repeated. */
const REPEAT_PAUSE_MS = 3_000

/**
 * Posts each change of a cart to the backend, which keeps the cart for the next visit.
 *
 * A post is a request with the whole cart. If a post arrived after an order, it would put the bought bottles
 * back into the stored cart. So an order is sent only when all posts are answered, and changes that the
 * shopper makes while an order is pending, at any store, are posted after its answer.
 */
export class CartSender {
  /** The id of the signed-in shopper; undefined for a guest. */
  shopperId?: string
  private readonly pendingPosts = new Set<Promise<unknown>>()
  /** While an order is pending: the last change of each store's cart, by store id. Otherwise undefined. */
  private heldBackChanges?: Map<string, CartUpdate>
  /** The last post of each store's cart, by store id. */
  private readonly lastPosts = new Map<string, LastPost>()
  /** Called for each post, with its pending answer. */
  onSend: (answer: Promise<unknown>) => void = () => {}
  /** Called whenever the backend has the newest cart of a store. */
  onStored: (storeId: string) => void = () => {}

  /**
   * Posts a change, or holds the change back while an order is pending. Resolves to the cart that the backend
   * then has, or to undefined if nobody knows which cart that is.
   */
  async send(storeId: string, change: CartUpdate): Promise<CartSyncItem[] | undefined> {
    if (this.heldBackChanges) return void this.heldBackChanges.set(storeId, change)
    const { action, items } = change
    const post: LastPost = Object.assign(
      this.lastPosts.get(storeId) ?? { unansweredCount: 0 },
      change,
    )
    this.lastPosts.set(storeId, post)
    const isOnlyPost = !post.unansweredCount++
    const answer = orvix().cartSync.update(storeId, [action], items)
    this.pendingPosts.add(answer)
    this.onSend(answer)
    const isAccepted = await answer.then(succeeded, () => undefined)
    this.pendingPosts.delete(answer)
    post.unansweredCount--
    // An order that was sent meanwhile may have reached the backend before or after this post.
    post.needsRepetition =
      isAccepted === undefined || !isOnlyPost || post.items !== items || !!this.heldBackChanges
    if (post.needsRepetition) return this.planRepetition(storeId, post)
    if (!isAccepted) return
    this.onStored(storeId)
    return items
  }

  private planRepetition(storeId: string, post: LastPost): Promise<CartSyncItem[] | undefined> {
    post.repetition ??= this.repeatAfterPause(storeId, post)
    return post.repetition
  }

  private async repeatAfterPause(
    storeId: string,
    post: LastPost,
  ): Promise<CartSyncItem[] | undefined> {
    // While another post is pending, there is no pause and no repetition: that post's answer plans the next
    // one.
    await (post.unansweredCount || new Promise(resolve => setTimeout(resolve, REPEAT_PAUSE_MS)))
    post.repetition = undefined
    const { action, items, needsRepetition, unansweredCount } = post
    // During an order or a sign-in no post is repeated, because `items` may be out of date: an order removes
    // its bottles from the stored cart, and a sign-in replaces the stored cart by the account's.
    if (items && needsRepetition && !unansweredCount && !this.heldBackChanges && !isSigningIn())
      return this.send(storeId, wholeCartUpdate(action, items))
  }

  /**
   * To call when somebody has signed in or out. The former shopper's cart is never sent again. The next
   * shopper's cart is sent again if a late post of the former shopper may have replaced it.
   */
  switchShopper(shopperId?: string): void {
    this.shopperId = shopperId
    for (const post of this.lastPosts.values()) post.items = undefined
  }

  /**
   * To call when another tab has changed the cart and posts it. If this tab has to repeat its own last post,
   * the repetition has these newer items.
   */
  takeItemsFromOtherTab(storeId: string, items: CartSyncItem[]): void {
    const post = this.lastPosts.get(storeId)
    if (post?.items) post.items = items
  }

  /** Whether the backend may still have an older cart of this store. */
  hasUnsavedChanges(storeId: string): boolean {
    const { items, unansweredCount, needsRepetition } = this.lastPosts.get(storeId) ?? {}
    return Boolean(
      unansweredCount || (items && needsRepetition) || this.heldBackChanges?.has(storeId),
    )
  }

  get hasAnyUnsavedChanges(): boolean {
    return [...this.lastPosts.keys()].some(storeId => this.hasUnsavedChanges(storeId))
  }

  /** Whether an order is pending, for which changes are held back. */
  get isPaused(): boolean {
    return this.heldBackChanges !== undefined
  }

  /** Resolves once all posts sent so far are answered or count as lost. */
  async waitForAnswers(): Promise<void> {
    if (this.pendingPosts.size)
      await withTimeout(POST_TIMEOUT_MS, Promise.allSettled(this.pendingPosts))
  }

  /** Holds back changes until `resume`. Resolves once all posts sent so far are answered or lost. */
  pause(): Promise<void> {
    this.heldBackChanges = new Map()
    return this.waitForAnswers()
  }

  /** Posts the changes that were held back during an order, without the ordered bottles. */
  resume(ordered: readonly OrderLine[] = []): void {
    const { heldBackChanges = [] } = this
    this.heldBackChanges = undefined
    const bought = ordered.map(({ product }) => product)
    const storeId = bought[0]?.merchant_id ?? ''
    const post = this.lastPosts.get(storeId)
    if (post?.items) post.items = withoutBought(bought, post.items)
    for (const [id, change] of heldBackChanges) {
      const { action, items } = change
      const isStoreOfOrder = sameId(id, storeId)
      void this.send(
        id,
        isStoreOfOrder ? wholeCartUpdate(action, withoutBought(bought, items)) : change,
      )
    }
    for (const [id, post] of this.lastPosts) void this.planRepetition(id, post)
  }
}

/**
 * Makes an update that posts the whole cart although the shopper has changed nothing. The backend requires one
 * action with each cart: this one states the quantity that an option has now. Repeating the last action
 * instead could bring back bottles that were bought since. For an empty cart the action is "removeProduct":
 * requests leave out empty lists, so the action alone says that the option is gone.
 */
export function wholeCartUpdate(
  { product_id, option_id }: Pick<CartSyncItem, 'product_id' | 'option_id'>,
  items: CartSyncItem[],
): CartUpdate {
  const quantity = quantityIn(items, option_id)
  const action = quantity ? 'addProduct' : 'removeProduct'
  return { action: { action, product_id, option_id, quantity }, items }
}

export const hasOptionId =
  (optionId: string) =>
  ({ option_id }: CartQuantities[number]) =>
    sameId(option_id, optionId)

export function quantityIn(items: CartQuantities, optionId: string): number {
  return items.find(hasOptionId(optionId))?.quantity ?? 0
}

function withoutBought(bought: CartQuantities, items: CartSyncItem[]): CartSyncItem[] {
  return items
    .map(item => ({ ...item, quantity: item.quantity - quantityIn(bought, item.option_id) }))
    .filter(({ quantity }) => quantity > 0)
}

export const cartSender = service(() => new CartSender())
