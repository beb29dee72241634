/*
 * Builds a page around the events and customer profile widgets once the bundle announces that it
 * is ready. The site's config supplies the stores: the first one sets the colours and the starting
 * merchant, and a button for each store switches both later. The widgets talk back through events,
 * which resize the events area, show what was asked for, and open or close the side panel with the
 * account in it.
 */
import type { pageUtils } from '../../src/bridge/page/page-utils'
import type { PellmoraWidget } from '../../src/bridge/pellmora-widget'
import type { WebConfig } from '../../src/client/records/site-config'
import type { WIDGETS } from '../../src/pages/widgets'
import { sidePanel } from './pieces/side-panel'

/** The bundle stands in the page before this script. */
type Bundle = PellmoraWidget & typeof WIDGETS & { utils: ReturnType<typeof pageUtils> }
/**
 * The bundle is a global and not an import, so the cast is what gives it a type; the imports above
 * bring in types only, apart from sidePanel.
 */
const pmw = (globalThis as unknown as { pellmoraWidget: Bundle }).pellmoraWidget
type Store = NonNullable<WebConfig['merchant_configs']>[number]

window.pellmoraWidgetInit = () => {
  pmw.init?.({ api_key: 'tarrow-finch-development-key' })
}

window.addEventListener('PM_pellmoraWidgetReady', async () => {
  const config = await pmw.utils.resource_storage.fetchWebConfig('tarrow-finch')
  // A missing config counts as a site without stores: no buttons appear, and wear gets undefined.
  const stores = config?.merchant_configs ?? []
  wear(stores[0])
  const events = new pmw.EventsWidget('events', {
    merchant_id: stores[0]?.merchant.id,
    enable_dynamic_height: true,
    associated_merchants: stores,
    store_front_url: location.origin + location.pathname,
  })
  events.on('innerHeightChanged', height => {
    element('events').style.height = `${height}px`
  })
  events.on('openProduct', ({ name }) => {
    element('heard').textContent = `You asked for ${name}.`
  })
  const event = new URLSearchParams(location.search).get('event-id')
  if (event) events.showEvent(stores[0]!.merchant, event)

  // The callback uses the constant account, so it can only run after the constructor has returned.
  const account = new pmw.CustomerProfileWidget('account', {}, () => {
    account.setMerchant(stores[0]?.merchant ?? '')
    account.loadFromCookie()
  })
  const slidePanel = sidePanel(element('panel'))
  // Moves the panel and tells the widget together, so that the two agree on whether the account is
  // open. Every way to open or close it below goes through here.
  const slide = (isOpen: boolean) => {
    slidePanel(isOpen)
    if (isOpen) account.opened()
    else account.closed()
  }
  account.on('openUs', () => slide(true))
  account.on('closeUs', () => slide(false))
  account.on('goBack', () => slide(false))
  element('open-account').onclick = () => slide(true)

  for (const store of stores) {
    const door = document.createElement('button')
    door.type = 'button'
    door.textContent = store.merchant.name ?? ''
    // Each button keeps its own store, as the loop makes a new constant for every round.
    door.onclick = () => {
      wear(store)
      events.setMerchant(store.merchant)
    }
    element('stores').append(door)
  }
})

function wear(store?: Store) {
  // The order matters: the next line reads back the scheme that this one has just updated.
  pmw.utils.color_scheme.updateFromConfig(store?.colors)
  pmw.BaseWidget.setColorScheme(pmw.utils.color_scheme.getColorScheme())
}

/**
 * The cast hides a null, so each id used here must exist in the page.
 */
function element(id: string) {
  return document.getElementById(id) as HTMLElement
}
