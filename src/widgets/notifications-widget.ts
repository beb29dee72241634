import { safeUrl } from '../tools/safe-url'
import { storeWidgetClass } from './store-widget'

const NotificationsBase = storeWidgetClass('Notifications')

/** A store's news for its customers. */
export class NotificationsWidget extends NotificationsBase {
  readonly store_front_url?: string

  constructor(...args: ConstructorParameters<typeof NotificationsBase>) {
    super(...args)
    this.store_front_url = args[1]?.store_front_url
  }

  /**
   * Handles a tap on a notification's button, which can ask for an action like opening a product. If
   * merchants' code has no callback for actions, the site's shop page opens and performs the button's action.
   */
  protected override _performAction(action: string, params?: unknown) {
    if (this.performActionCallback) return super._performAction(action, params)
    const shop = safeUrl(this.store_front_url)
    if (!shop) return
    const address = shopUrlWithAction(shop, { action, params })
    const isSamePage = address.split('#')[0] === location.href.split('#')[0]
    location.assign(address)
    // If only the hash changes, the page doesn't load again, and the shop wouldn't read the action.
    if (isSamePage) location.reload()
  }
}

/** The URL of the site's shop page, with an action that the shop performs when it opens. */
export function shopUrlWithAction(
  shop: string,
  action: { action: string; params?: unknown },
): string {
  const { href } = new URL(shop, location.href)
  const wanted = encodeURIComponent(JSON.stringify(action))
  return `${href}${href.includes('#') ? '' : '#'}&performAction=${wanted}`
}
