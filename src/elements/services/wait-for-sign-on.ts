import { pellmoraWidget } from '../../bridge/pellmora-widget'

/** Whether the elements of this page have to wait for the sign-on. */
let isAwaited = false

/**
 * Makes elements wait until the site has signed on, which means that the loader has sent the site's key.
 * Merchants' pages need this, because their elements can be ready long before. On our own pages the site
 * always signs on first.
 */
export function expectLateSignOn() {
  isAwaited = true
}

/** Resolves when the site has signed on: an earlier request to the backend would get no answer. */
export async function waitForSignOn(): Promise<void> {
  if (!isAwaited || pellmoraWidget.initParams) return
  await new Promise(resolve => {
    window.addEventListener('PM_pellmoraWidgetReady', resolve, { once: true })
  })
}
