import { startParentCheck } from '../bridge/embedding'
import { log } from '../bridge/page/log'
import { isMainWindow } from '../bridge/page/main-window'
import { isPhoneApp } from '../bridge/page/phone-app'
import { pellmoraWidget } from '../bridge/pellmora-widget'
import { injectScripts } from '../bridge/resource-storage'
import { syncSDKParams } from '../bridge/sdk-params'

/**
 * Loads a page's scripts, and starts the page. The build writes this code into the HTML of our pages, in a
 * `<script>` element whose attribute `data-scripts` lists the scripts.
 *
 * In a frame on a merchant's site, the page also waits for the site's key, which its requests to the backend
 * need. Sites that aren't on our list of sites get no key, and there the page stays empty.
 */
async function loadPage(scripts: string[]) {
  const { body } = document
  // Helps shoppers whose app can't open because their stored store no longer exists.
  if (isPhoneApp() && location.href.endsWith('?clear-local-storage'))
    localStorage.removeItem('current_merchant')

  // A frame gets the texts of its scripts in messages from the merchant's page, and accepts messages only
  // from sites on our list. Checking the site now saves time when the first message comes.
  startParentCheck()
  await injectScripts(scripts.map(name => `/${name}.js`))
  // The phone app has its site's key itself.
  if (!isMainWindow() && !isPhoneApp()) await syncSDKParams()
  // In a window of their own, the pages of the catalogue are as high as their content.
  if (isMainWindow() && /^pellmora-(store-front|containers)$/.test(body.id))
    Object.assign(body.style, { position: 'relative', overflowY: 'visible' })
}

/**
 * Reloads a page whose scripts didn't load. From the second time on it waits for 10 seconds: the merchant's
 * page notices in this time that our page doesn't start, and lets the shopper decide when to try again.
 */
function reloadLater() {
  const [navigation] = performance.getEntriesByType('navigation') as PerformanceNavigationTiming[]
  setTimeout(() => location.reload(), navigation?.type === 'reload' ? 10_000 : 1_000)
}

const scriptNames = document.currentScript?.dataset.scripts?.split(' ') ?? []
loadPage(scriptNames).then(
  // Errors in this function aren't caught below: the browser reports them, as on any page.
  () => {
    if (pellmoraWidget.pageLoaded) pellmoraWidget.pageLoaded(document.body)
    else reloadLater()
  },
  error => log('This page was not started:', error),
)
