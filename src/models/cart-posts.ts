import { unheard } from '../tools/unheard'

type Post = () => Promise<unknown>

/**
 * Changes of the cart on their way to the backend, which keeps it for the next visit. One that came
 * there after an order would bring the bought bottles back. So an order waits for those under way,
 * and whatever changes meanwhile waits for the order.
 */
class CartPosts {
  readonly #underWay = new Set<Promise<unknown>>()
  #waiting?: Post[]

  send(post: Post): void {
    if (this.#waiting) return void this.#waiting.push(post)
    const sent = unheard(post())
    this.#underWay.add(sent)
    unheard(sent.finally(() => this.#underWay.delete(sent)))
  }

  /** Settles once all that was sent has arrived. */
  async pause(): Promise<void> {
    this.#waiting = []
    await Promise.allSettled(this.#underWay)
  }

  resume(isBought: boolean): void {
    const waiting = this.#waiting ?? []
    this.#waiting = undefined
    // They hold the whole cart, also what was bought; the next change tells what is left.
    if (!isBought) for (const post of waiting) this.send(post)
  }
}

export const cartPosts = new CartPosts()
