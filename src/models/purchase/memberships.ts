import { register } from '../../bridge/remote-function'
import { listenToTabs } from '../../tools/listen-to-tabs'
import { service } from '../../tools/service'
import { onShopperChange } from '../on-shopper-change'

/**
 * Announces that the shopper may have joined or left a club. Lists of clubs then load anew, because they
 * mark the shopper's own clubs and don't offer those again.
 */
class Memberships {
  private readonly listeners = new Set<() => void>()
  private readonly notify = () => {
    for (const listener of this.listeners) listener()
  }
  /** A club may be listed in one frame of a page and joined in another. */
  private readonly notifyOtherFrames = listenToTabs('pellmora-clubs', this.notify)

  constructor() {
    onShopperChange(this.notify)
    // A merchant's own page has another origin than our frames, and doesn't hear `notifyOtherFrames`. By this
    // call it learns that a shopper has joined a club.
    register('Cart_subscriptionSuccess', async () => this.notify())
  }

  /** Returns a function that stops the listener. */
  onChange(listener: () => void): () => void {
    this.listeners.add(listener)
    return () => this.listeners.delete(listener)
  }

  announceChange() {
    this.notify()
    this.notifyOtherFrames(undefined)
  }
}

export const memberships = service(() => new Memberships())
