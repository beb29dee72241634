import { startParentCheck } from '../bridge/embedding'
import { addScript } from '../bridge/page/document-head'
import { log } from '../bridge/page/log'
import { isMainWindow } from '../bridge/page/main-window'
import { isPhoneApp } from '../bridge/page/phone-app'
import { pellmoraWidget } from '../bridge/pellmora-widget'
import { injectScripts } from '../bridge/resource-storage'
import { syncSDKParams } from '../bridge/sdk-params'
import { settings } from '../tools/settings'

/**
 * Stands inline in every page of the widget host. It brings in the scripts that its element names
 * and starts the page; in a frame not before the page has taken over the site's identity, so that a
 * page which nobody we know has framed stays empty.
 */
async function loadPage(scripts: string[]) {
  const { body } = document
  // A way out for a shopper whose app is stuck with a store that is gone.
  if (isPhoneApp() && location.href.endsWith('?clear-local-storage'))
    localStorage.removeItem('current_merchant')

  // Beside the scripts: what brings them is heard once it is known who is around this page.
  startParentCheck()
  await injectScripts(scripts.map(name => `/${name}.js`))
  // The phone app holds the site's key itself.
  if (!isMainWindow() && !isPhoneApp()) await syncSDKParams()
  // Opened by themselves, the pages of the catalogue grow with what they show.
  if (isMainWindow() && /^pellmora-(store-front|containers)$/.test(body.id))
    Object.assign(body.style, { position: 'relative', overflowY: 'visible' })
}

const { fraudScreeningScript } = settings
// The checkout's page; its shoppers need not wait for the screening.
if (document.body.id === 'starter' && fraudScreeningScript)
  setTimeout(() => addScript(fraudScreeningScript), 1000)

/**
 * For a page whose scripts were lost on their way. Where that goes on, a merchant's page offers to try
 * again once it has not heard of this one for a while: so it is left in peace for longer than that.
 */
function loadAgain() {
  const [visit] = performance.getEntriesByType('navigation') as PerformanceNavigationTiming[]
  setTimeout(() => location.reload(), visit?.type === 'reload' ? 10_000 : 1_000)
}

const names = document.currentScript?.dataset.scripts?.split(' ') ?? []
loadPage(names).then(
  // What goes wrong in the page itself is told in the console, as anywhere else.
  () => {
    if (pellmoraWidget.pageLoaded) pellmoraWidget.pageLoaded(document.body)
    else loadAgain()
  },
  error => log('This page was not started:', error),
)
