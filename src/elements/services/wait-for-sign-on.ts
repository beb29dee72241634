import { pellmoraWidget } from '../../bridge/pellmora-widget'

let isAwaited = false

/** For merchants' pages, where elements may come long before the loader. In ours all is there. */
export function expectLateSignOn() {
  isAwaited = true
}

/** Resolves once the site has signed on: before that nobody hears what is asked of the backend. */
export async function waitForSignOn(): Promise<void> {
  if (!isAwaited || pellmoraWidget.initParams) return
  await new Promise(resolve => {
    window.addEventListener('PM_pellmoraWidgetReady', resolve, { once: true })
  })
}
