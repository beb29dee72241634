import { succeeded } from '../client/api-result'
import { orvix } from '../client/orvix'
import type { CartSyncAction, CartSyncItem } from '../client/records/cart'
import type { OrderLine } from '../client/records/order'
import { lazyService } from '../tools/lazy-service'
import { sameId } from '../tools/same-id'
import { startStopwatch } from '../tools/stopwatch'
import { waitAtMost } from '../tools/wait-at-most'
import { recognizedShopperId } from './recognized-shopper'
import { isSignInUnresolved } from './sign-in-lock'

/** The quantity of each option in a cart. The product's id and the add-ons may be missing. */
export type CartQuantities = (Pick<CartSyncItem, 'option_id' | 'quantity'> &
  Partial<CartSyncItem>)[]

/** A change of a store's cart, and the whole cart after that change. */
interface CartUpdate {
  action: CartSyncAction
  items: CartSyncItem[]
}

/** The last request that posted a store's cart to the backend. */
interface LastPost {
  action: CartSyncAction
  /**
   * The whole cart. Undefined after a sign-in or sign-out: the former shopper's cart must not be sent again.
   */
  items?: CartSyncItem[]
  /** The cart as it was sent: another tab can have changed `items` since then. */
  sentItems?: CartSyncItem[]
  /** How long ago the shopper made the change, or the stored cart was merged, in ms. */
  age: () => number
  /** The number of this store's posts that have no answer yet. */
  unansweredCount: number
  /** Whether to send the cart again: this post may be lost, or an older post may have arrived after it. */
  needsRepetition?: boolean
  /** The planned repetition of this post. */
  repetition?: Promise<CartSyncItem[] | undefined>
}

/** In ms: how long `waitForAnswers` waits. Posts without an answer then count as lost. */
const POST_TIMEOUT_MS = 4_000

/**
 * After this time in ms, a cart isn't simply sent again: the shopper may have changed the stored cart on another
 * device, while this one was offline or asleep.
 */
const REPEATABLE_MS = 10_000

/** The pause in ms before a cart is sent again. */
const REPEAT_PAUSE_MS = 3_000

/**
 * Sends each change of a cart to the backend, which keeps the cart for the shopper's next visit.
 *
 * A request with the whole cart is called a post. A post that arrives after an order would put the ordered
 * bottles back into the stored cart. So an order waits until all posts are answered, and changes that the
 * shopper makes during an order are posted after the order's answer.
 */
export class CartSender {
  /**
   * The id of the signed-in shopper; undefined for a guest. Until the page knows who is signed in, this is whoever
   * was signed in on the last page.
   */
  shopperId = recognizedShopperId() || undefined
  /** Whether the page has learned who is signed in. */
  isShopperKnown = false
  /**
   * Bottles in the cart that belong to a shopper who has signed out. The backend never gets them: they could come
   * into the account of the next shopper.
   */
  signedOutUnits: CartQuantities = []
  /**
   * The cart that another tab has sent last to the account of a shopper whom this page didn't know yet, and how long
   * ago, in ms.
   */
  postOfOtherTab?: { storeId: string; shopperId: string; items: CartQuantities; age: () => number }
  private readonly pendingPosts = new Set<Promise<unknown>>()
  /** The last change of each store's cart during an order, by store id. Undefined if no order is pending. */
  private heldBackChanges?: Map<string, CartUpdate>
  /** The last post of each store's cart, by store id. */
  private readonly lastPosts = new Map<string, LastPost>()
  /** Called for each post, with the promise of the backend's answer and the sent cart. */
  onSend: (answer: Promise<unknown>, storeId: string, items: CartSyncItem[]) => void = () => {}
  /** Called whenever the backend has the newest cart of a store. */
  onStored: (storeId: string) => void = () => {}
  /**
   * Called before a cart is sent again after a long time. Returns true if it merges these items with the
   * stored cart and sends the result, so that they aren't sent alone.
   */
  onOutdated: (storeId: string, items: CartSyncItem[]) => boolean = () => false

  /** Resolves when this page knows who is signed in, or after a timeout. The cart's page replaces this. */
  waitForShopper: () => Promise<void> = async () => {}

  /** Whether this browser has a guest's cart of this store, so that the backend's copy doesn't count. */
  hasGuestCart: (storeId: string) => boolean = () => false

  /** Whether the shopper's login is still valid. Pages on which shoppers sign in replace this, and ask the backend. */
  isStillSignedIn: () => Promise<boolean> = async () => true

  /**
   * Posts a change, or holds the change back while an order is pending. Resolves to the cart that the backend
   * then has, or to undefined if that is unknown.
   */
  async send(
    storeId: string,
    change: CartUpdate,
    age = startStopwatch(),
  ): Promise<CartSyncItem[] | undefined> {
    if (this.heldBackChanges) return void this.heldBackChanges.set(storeId, change)
    const { items } = change
    const post: LastPost = Object.assign(
      this.lastPosts.get(storeId) ?? { unansweredCount: 0 },
      change,
      { age, sentItems: items },
    )
    this.lastPosts.set(storeId, post)
    const isOnlyPost = !post.unansweredCount++
    const sent = this.withoutSignedOutUnits(change)
    const answer = orvix().cartSync.update(storeId, [sent.action], sent.items)
    this.pendingPosts.add(answer)
    this.onSend(answer, storeId, items)
    const isAccepted = await answer.then(succeeded, () => undefined)
    this.pendingPosts.delete(answer)
    post.unansweredCount--
    // If an order has begun meanwhile, this post may put the ordered bottles back into the stored cart.
    post.needsRepetition =
      isAccepted === undefined || !isOnlyPost || post.items !== items || !!this.heldBackChanges
    if (post.needsRepetition) return this.planRepetition(storeId, post)
    // Some backends refuse the carts of guests, which this browser has anyway.
    if (!isAccepted && !this.isGuest) return
    this.onStored(storeId)
    return items
  }

  private withoutSignedOutUnits(change: CartUpdate): CartUpdate {
    const { signedOutUnits } = this
    if (!signedOutUnits.length) return change
    return wholeCartUpdate(change.action, subtract(signedOutUnits, change.items))
  }

  private planRepetition(storeId: string, post: LastPost): Promise<CartSyncItem[] | undefined> {
    post.repetition ??= this.repeatAfterPause(storeId, post)
    return post.repetition
  }

  private async repeatAfterPause(
    storeId: string,
    post: LastPost,
  ): Promise<CartSyncItem[] | undefined> {
    // While another post of this cart has no answer, this function neither waits nor sends. When that answer
    // arrives, `send` plans the next repetition.
    await (post.unansweredCount || new Promise(resolve => setTimeout(resolve, REPEAT_PAUSE_MS)))
    post.repetition = undefined
    const { action, items, age, needsRepetition, unansweredCount } = post
    // Nothing is repeated during an order or a sign-in: both change the stored cart, so `items` may be out of
    // date.
    if (
      !items ||
      !needsRepetition ||
      unansweredCount ||
      this.heldBackChanges ||
      !this.isShopperCertain
    )
      return
    if (age() > REPEATABLE_MS && this.onOutdated(storeId, items)) {
      post.items = undefined
      return
    }
    return this.send(storeId, wholeCartUpdate(action, items), age)
  }

  /** To call when somebody has signed in or out. The former shopper's cart is then never sent again. */
  switchShopper(shopperId?: string): void {
    this.shopperId = shopperId
    this.isShopperKnown = true
    this.cancelAllRepetitions()
  }

  /**
   * Whether the backend would put a cart that is sent now where it belongs. Not so during a sign-in, and not while this
   * page doesn't know yet that somebody has signed in or out in another window.
   */
  get isShopperCertain(): boolean {
    const recognizedId = recognizedShopperId()
    const isRight = this.isShopperKnown && recognizedId === (this.shopperId ?? '')
    return !isSignInUnresolved() && (isRight || recognizedId === undefined)
  }

  /** Whether nobody is signed in, as far as this page knows. */
  get isGuest(): boolean {
    return !this.shopperId && (this.isShopperKnown || recognizedShopperId() === '')
  }

  /** None of the carts that were sent so far is sent again. */
  cancelAllRepetitions(): void {
    // `unansweredCount` stays. A late post of the former shopper may replace the next shopper's cart, so `send`
    // repeats a post that was sent while another had no answer.
    for (const post of this.lastPosts.values()) post.items = undefined
  }

  /**
   * To call when the stored cart loads: the merged cart will be sent, and not the last one again. Returns the
   * last sent cart if nobody knows whether the backend has it.
   */
  cancelRepetition(storeId: string): CartSyncItem[] | undefined {
    const post = this.lastPosts.get(storeId)
    if (!post?.items) return
    const { items, sentItems, unansweredCount, needsRepetition } = post
    post.items = undefined
    if (items !== sentItems && (unansweredCount || needsRepetition)) return sentItems
  }

  /**
   * To call when another tab has changed the cart. If this tab has to repeat its last post, it sends these
   * newer items.
   */
  setItemsToRepeat(storeId: string, items: CartSyncItem[]): void {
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

  /** Whether changes are held back, because an order is pending. */
  get isPaused(): boolean {
    return this.heldBackChanges !== undefined
  }

  /** Resolves once all posts sent so far are answered or count as lost. */
  async waitForAnswers(): Promise<void> {
    if (this.pendingPosts.size)
      await waitAtMost(POST_TIMEOUT_MS, Promise.allSettled(this.pendingPosts))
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
    if (post?.items) post.items = subtract(bought, post.items)
    for (const [id, change] of heldBackChanges) {
      const { action, items } = change
      const isStoreOfOrder = sameId(id, storeId)
      void this.send(id, isStoreOfOrder ? wholeCartUpdate(action, subtract(bought, items)) : change)
    }
    for (const [id, post] of this.lastPosts) void this.planRepetition(id, post)
  }
}

/**
 * Creates an update that sends the whole cart although the shopper has changed nothing.
 *
 * With each cart, the backend requires an action: a change of one option. Here the action states the option's
 * current quantity. Repeating the shopper's last action could bring back bottles that were bought since.
 */
export function wholeCartUpdate(
  { product_id, option_id }: Pick<CartSyncItem, 'product_id' | 'option_id'>,
  items: CartSyncItem[],
): CartUpdate {
  const quantity = quantityIn(items, option_id)
  // Requests leave out empty lists. So for an empty cart, only "removeProduct" tells that the option is gone.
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

/** Returns what both lists have: with 3 in `items` and 2 in `others`, 2. */
export const commonItems = <Item extends CartQuantities[number]>(
  items: Item[],
  others: CartQuantities,
): Item[] =>
  items.map(item => ({
    ...item,
    quantity: Math.min(item.quantity, quantityIn(others, item.option_id)),
  }))

/** Returns the items without these quantities. */
function subtract(removed: CartQuantities, items: CartSyncItem[]): CartSyncItem[] {
  return items
    .map(item => ({ ...item, quantity: item.quantity - quantityIn(removed, item.option_id) }))
    .filter(({ quantity }) => quantity > 0)
}

export const cartSender = lazyService(() => new CartSender())
