import { register } from '../../bridge/remote-function'
import { listenToTabs } from '../../tools/listen-to-tabs'
import { service } from '../../tools/service'
import { onShopperChange } from '../on-shopper-change'

/**
 * Who is in which club, as far as lists of clubs have to know: a store marks a shopper's own ones, and
 * nobody is offered those again.
 */
class Memberships {
  private readonly listeners = new Set<() => void>()
  private readonly hear = () => {
    for (const listener of this.listeners) listener()
  }
  /** Clubs may be listed in one frame of a page and joined in another. */
  private readonly tellOthers = listenToTabs('pellmora-clubs', this.hear)

  constructor() {
    onShopperChange(this.hear)
    // A merchant's own page is no frame of ours.
    register('Cart_subscriptionSuccess', async () => this.hear())
  }

  /** Returns its end. */
  onChange(listener: () => void): () => void {
    this.listeners.add(listener)
    return () => this.listeners.delete(listener)
  }

  announceChange() {
    this.hear()
    this.tellOthers(undefined)
  }
}

export const memberships = service(() => new Memberships())
