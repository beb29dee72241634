/*
 * Asks for the visitor's age and, if needed, shows a cookie warning as soon as the widget bundle
 * is ready. Neither waits for the other. A button removes the stored `ageVerified` entry and loads
 * the page again.
 */
import { pellmoraWidget } from './pieces/widget-bundle'

window.pellmoraWidgetInit = () => {
  pellmoraWidget.init?.({ api_key: 'tarrow-finch-development-key' })
}

window.addEventListener('PM_pellmoraWidgetReady', () => {
  askForAge()
  askForCookies()
})

function askForAge() {
  const welcome = () => greet('Come in. The Riojas are on the left, the good Scotch behind them.')
  new pellmoraWidget.AgeVerification('age-gate', { webId: 'tarrow-finch' }, welcome).deploy()
}

async function askForCookies() {
  const status = await pellmoraWidget.utils.hasCookies().catch(() => undefined)
  // A failed check gives `undefined`, which is not `false`, so no warning appears then.
  if (status?.has_cookies === false) new pellmoraWidget.CookieWarningWidget('cookie-warning', {})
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
