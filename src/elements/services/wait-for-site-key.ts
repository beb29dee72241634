import { pellmoraWidget } from '../../bridge/pellmora-widget'

let mustWaitForKey = false

/**
 * Makes our custom elements wait for the site's key, without which the backend answers no request. Only
 * merchants' pages need this: on our own pages, the key arrives before the elements.
 */
export function delayRequestsUntilSiteKey() {
  mustWaitForKey = true
}

export async function waitForSiteKey(): Promise<void> {
  if (!mustWaitForKey || pellmoraWidget.initParams) return
  await new Promise(resolve => {
    window.addEventListener('PM_pellmoraWidgetReady', resolve, { once: true })
  })
}
