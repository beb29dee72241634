import { pellmoraWidget } from '../../bridge/pellmora-widget'

let isAwaited = false

/**
 * For merchants' pages, where elements can be ready long before the loader has signed the site on. On our own
 * pages the site is always signed on first.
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
