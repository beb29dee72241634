import type { pageUtils } from '../../src/bridge/page/page-utils'
import type { PellmoraWidget } from '../../src/bridge/pellmora-widget'
import type { WIDGETS } from '../../src/pages/widgets'

/** The bundle stands in the page before this script. */
type Bundle = PellmoraWidget & typeof WIDGETS & { utils: ReturnType<typeof pageUtils> }
const pmw = (globalThis as unknown as { pellmoraWidget: Bundle }).pellmoraWidget
const SITE = 'tarrow-finch'

window.pellmoraWidgetInit = () => {
  pmw.init?.({ api_key: 'tarrow-finch-development-key' })
}

window.addEventListener('PM_pellmoraWidgetReady', () => {
  askForAge()
  askForCookies()
})

async function askForAge() {
  const config = await pmw.utils.resource_storage.fetchWebConfig(SITE)
  const { header, description, redirect_link } = config?.age_verification ?? {}
  pmw.utils.color_scheme.updateFromConfig(config?.colors)
  pmw.BaseWidget.setColorScheme(pmw.utils.color_scheme.getColorScheme())
  new pmw.AgeVerificationWidget('age-gate', {
    webId: SITE,
    header,
    description,
    underAgeUrl: redirect_link,
    onLegalAge: () => greet('Come in. The Riojas are on the left, the good Scotch behind them.'),
  })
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
