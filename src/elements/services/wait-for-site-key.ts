import { pellmoraWidget } from '../../bridge/pellmora-widget'

/**
 * The sign-on of a merchant's site: our script on the page sends the site's key, without which the backend
 * answers no request. It has nothing to do with the shopper's sign-in.
 *
 * This says whether our custom elements on this page have to wait for the sign-on.
 */
let mustWaitForKey = false

/**
 * Makes our custom elements wait for the sign-on before they send requests. Merchants' pages need this,
 * because there the elements can be ready long before the sign-on. On our own pages the sign-on comes first.
 */
export function expectLateSiteKey() {
  mustWaitForKey = true
}

/** Resolves when the site has signed on: an earlier request to the backend would get no answer. */
export async function waitForSiteKey(): Promise<void> {
  if (!mustWaitForKey || pellmoraWidget.initParams) return
  await new Promise(resolve => {
    window.addEventListener('PM_pellmoraWidgetReady', resolve, { once: true })
  })
}
