import { EARLY_FRAME_NAME } from '../bridge/early-frame-name'
import { startEmbeddingCheck } from '../bridge/embedding'
import { log } from '../bridge/page/log'
import { isMainWindow } from '../bridge/page/main-window'
import { isPhoneApp } from '../bridge/page/phone-app'
import { reloadWhenOutdated } from '../bridge/page/reload-when-outdated'
import { pellmoraWidget } from '../bridge/pellmora-widget'
import { call } from '../bridge/remote-function'
import { injectScripts } from '../bridge/resource-storage'
import { syncSDKParams } from '../bridge/sdk-params'

/**
 * Loads a page's scripts, and starts the page. The build writes this code into the HTML of our pages, in a
 * `<script>` element whose attribute `data-scripts` lists the scripts.
 *
 * In a frame, the page starts only if the site around it is on our list of sites. On any other site it stays
 * empty.
 */
async function loadPage(scripts: string[]) {
  const { body } = document
  // The phone app can't open if the store that it remembers no longer exists. In a browser, this address
  // makes it forget that store.
  if (isPhoneApp() && location.href.endsWith('?clear-local-storage'))
    localStorage.removeItem('current_merchant')

  startEmbeddingCheck()
  const earlyRoute = !isMainWindow() && window.name === EARLY_FRAME_NAME && call('getEarlyRoute')
  await injectScripts(scripts.map(name => `/${name}.js`))
  // Waits for the key of the merchant's site, which requests to the backend need.
  if (!isMainWindow() && !isPhoneApp()) await syncSDKParams()
  if (earlyRoute) {
    const route = await earlyRoute
    // The merchant's page may already have led this page to another route.
    if (!location.hash) history.replaceState(history.state, '', route)
  }
  // In a window of their own, these two pages are as high as their content.
  if (isMainWindow() && /^pellmora-(store-front|containers)$/.test(body.id))
    Object.assign(body.style, { position: 'relative', overflowY: 'visible' })
}

/**
 * Reloads a page whose scripts didn't load. From the second time on it waits for 10 seconds. In this time the
 * merchant's page notices that our page doesn't start, and shows the shopper a button to try again.
 */
function reloadLater() {
  const [navigation] = performance.getEntriesByType('navigation') as PerformanceNavigationTiming[]
  setTimeout(() => location.reload(), navigation?.type === 'reload' ? 10_000 : 1_000)
}

reloadWhenOutdated()
const scriptNames = document.currentScript?.dataset.scripts?.split(' ') ?? []
loadPage(scriptNames).then(
  // An error in `pageLoaded` isn't caught, so that the browser reports it.
  () => {
    if (pellmoraWidget.pageLoaded) pellmoraWidget.pageLoaded(document.body)
    else reloadLater()
  },
  error => log('This page was not started:', error),
)
