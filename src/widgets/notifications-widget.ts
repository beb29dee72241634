import { safeUrl } from '../tools/safe-url'
import { storeWidget } from './store-widget'

const StoreWidget = storeWidget('Notifications')

/** What a store tells its customers. */
export class NotificationsWidget extends StoreWidget {
  readonly store_front_url?: string

  constructor(...given: ConstructorParameters<typeof StoreWidget>) {
    super(...given)
    this.store_front_url = given[1]?.store_front_url
  }

  /** What no code of the merchant's does, the shop's own page does. */
  protected override _performAction(action: string, params?: unknown) {
    if (this.performActionCallback) return super._performAction(action, params)
    const shop = safeUrl(this.store_front_url)
    if (!shop) return
    const address = shopActionUrl(shop, { action, params })
    const isHere = address.split('#')[0] === location.href.split('#')[0]
    location.assign(address)
    // Where only the hash changes, nobody would read it.
    if (isHere) location.reload()
  }
}

/** Where the shop does something as soon as it opens: it reads that in its page's hash. */
export function shopActionUrl(shop: string, action: { action: string; params?: unknown }): string {
  const { href } = new URL(shop, location.href)
  const wanted = encodeURIComponent(JSON.stringify(action))
  return `${href}${href.includes('#') ? '' : '#'}&performAction=${wanted}`
}
