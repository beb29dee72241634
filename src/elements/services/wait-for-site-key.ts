import { pellmoraWidget } from '../../bridge/pellmora-widget'

/**
 * Whether our custom elements have to wait for the site's key, without which the backend answers no request. On
 * a merchant's page, the key arrives later than the elements.
 */
let mustWaitForKey = false

/**
 * Makes our custom elements wait for the site's key before they send requests. Only merchants' pages need this:
 * on our own pages the key comes first.
 */
export function delayRequestsUntilSiteKey() {
  mustWaitForKey = true
}

/** Resolves when the page has the site's key. The backend wouldn't answer an earlier request. */
export async function waitForSiteKey(): Promise<void> {
  if (!mustWaitForKey || pellmoraWidget.initParams) return
  await new Promise(resolve => {
    window.addEventListener('PM_pellmoraWidgetReady', resolve, { once: true })
  })
}
