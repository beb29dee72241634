import { register } from '../../bridge/remote-function'
import { connectTabs } from '../../tools/connect-tabs'
import { lazyService } from '../../tools/lazy-service'
import { onShopperChange } from '../on-shopper-change'

/**
 * Tells listeners that the shopper may have joined or left a club. Lists of clubs then load again, because
 * they mark the clubs in which the shopper is a member.
 */
class MembershipChanges {
  private readonly listeners = new Set<() => void>()
  private readonly notify = () => {
    for (const listener of this.listeners) listener()
  }
  /** A club may be listed in one frame of a page and joined in another. */
  private readonly notifyOtherFrames = connectTabs('pellmora-clubs', this.notify)

  constructor() {
    onShopperChange(this.notify)
    // A merchant's own page has another origin than our frames, so `notifyOtherFrames` doesn't reach it.
    // Instead our frames call this function in the merchant's page when a shopper has joined a club.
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

export const membershipChanges = lazyService(() => new MembershipChanges())
