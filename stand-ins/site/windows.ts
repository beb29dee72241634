/*
 * Plays the merchant's page around the widget. It hands over the site key when asked and, once the
 * widget reports that it is ready, applies the configured colours, adds the trackers and injects
 * two frames. Meanwhile a timer keeps copying the queued tag and pixel commands into lists on the
 * page.
 */
import { AnalyticsManager } from '../../src/bridge/analytics/analytics-manager'
import { collectAnalytics } from '../../src/bridge/analytics/collect-analytics'
import { color_scheme } from '../../src/bridge/colors/color-scheme'
import { pellmoraWidget } from '../../src/bridge/pellmora-widget'
import { fetchWebConfig } from '../../src/bridge/resource-storage'
import { provideWebStorage } from '../../src/bridge/web-storage-provider'

// `pellmora-widget.js` calls this function as soon as it can receive the site's key.
window.pellmoraWidgetInit = () => {
  pellmoraWidget.init?.({ api_key: 'tarrow-finch' })
}
provideWebStorage()
collectAnalytics()

window.addEventListener('PM_pellmoraWidgetReady', async () => {
  // Everything below waits for the configuration, so if this rejects, no tracker or frame is
  // added.
  const config = await fetchWebConfig('tarrow-finch')
  color_scheme.updateFromConfig(config?.colors)
  AnalyticsManager.getInstance().addGoogleTrackers(['G-TARROW'])
  AnalyticsManager.getInstance().addFacebookPixel('P-TARROW')
  for (const id of ['first', 'second']) {
    const container = document.getElementById('frames') as HTMLElement
    pellmoraWidget.Iframe?.(id).inject(container, `${pellmoraWidget.hostName}/shelf_note/`, true)
  }
  const state = document.getElementById('state') as HTMLElement
  // Set last, so this text tells an onlooker that the steps above have run.
  state.textContent = 'Ready, in the store’s colours'
  state.className = 'button-pellmora'
})

setInterval(() => {
  showCommands('tag', window.googleTagCommands)
  showCommands('pixel', window.facebookPixelCommands)
}, 200)

/**
 * The default covers a queue that doesn't exist yet.
 */
function showCommands(id: string, commands: unknown[] = []) {
  const lines = commands.map(command => {
    const line = document.createElement('li')
    line.textContent = JSON.stringify(command)
    return line
  })
  // Replaces the whole list, so repeated runs add no duplicates: three commands stay three lines.
  document.getElementById(id)?.replaceChildren(...lines)
}
