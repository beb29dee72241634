import type { pageUtils } from '../../src/bridge/page/page-utils'
import type { PellmoraWidget } from '../../src/bridge/pellmora-widget'
import type { DEPLOYERS, WIDGETS } from '../../src/pages/widgets'

/** The page loads the bundle before this script. */
type Bundle = PellmoraWidget &
  typeof WIDGETS &
  typeof DEPLOYERS & { utils: ReturnType<typeof pageUtils> }
const pmw = (globalThis as unknown as { pellmoraWidget: Bundle }).pellmoraWidget

window.pellmoraWidgetInit = () => {
  pmw.init?.({ api_key: 'tarrow-finch-development-key' })
}

window.addEventListener('PM_pellmoraWidgetReady', () => {
  askForAge()
  askForCookies()
})

function askForAge() {
  const welcome = () => greet('Come in. The Riojas are on the left, the good Scotch behind them.')
  new pmw.AgeVerification('age-gate', { webId: 'tarrow-finch' }, welcome).deploy()
}

async function askForCookies() {
  const status = await pmw.utils.hasCookies().catch(() => undefined)
  if (status?.has_cookies === false) new pmw.CookieWarningWidget('cookie-warning', {})
}

function greet(text: string) {
  const greeting = document.getElementById('greeting') as HTMLElement
  greeting.textContent = text
}

document.addEventListener('DOMContentLoaded', () => {
  document.getElementById('forget')?.addEventListener('click', () => {
    localStorage.removeItem('ageVerified')
    location.reload()
  })
})
