import type { pageUtils } from '../../src/bridge/page/page-utils'
import type { PellmoraWidget } from '../../src/bridge/pellmora-widget'
import type { WebConfig } from '../../src/client/records/site-config'
import type { WIDGETS } from '../../src/pages/widgets'
import { createPanelSwitch } from './pieces/panel-switch'

/** The page loads the bundle before this script. */
type Bundle = PellmoraWidget & typeof WIDGETS & { utils: ReturnType<typeof pageUtils> }
const pmw = (globalThis as unknown as { pellmoraWidget: Bundle }).pellmoraWidget
type Store = NonNullable<WebConfig['merchant_configs']>[number]

window.pellmoraWidgetInit = () => {
  pmw.init?.({ api_key: 'tarrow-finch-development-key' })
}

window.addEventListener('PM_pellmoraWidgetReady', async () => {
  const config = await pmw.utils.resource_storage.fetchWebConfig('tarrow-finch')
  const stores = config?.merchant_configs ?? []
  applyColorsOf(stores[0])
  new pmw.EventsWidget('evening', {
    merchant_id: stores[0]?.merchant.id,
    start: '/event/friday-pour',
    disable_location_hash_sync: true,
  })

  const account = new pmw.CustomerProfileWidget('account', {}, () => {
    for (const store of stores) element('stores').append(storeButton(store))
    openStore(stores[0])
    account.loadFromCookie()
  })
  const openStore = (store?: Store) => {
    applyColorsOf(store)
    account.setMerchant(store?.merchant.id ?? '')
    account.setSignupMessage(store?.signup_message ?? '')
  }
  const storeButton = (store: Store) => {
    const button = document.createElement('button')
    button.type = 'button'
    button.textContent = store.merchant.name ?? ''
    button.onclick = () => openStore(store)
    return button
  }
  const movePanel = createPanelSwitch(element('panel'))
  const showPanel = (isOpen: boolean) => {
    movePanel(isOpen)
    if (isOpen) account.opened()
    else account.closed()
  }

  account.on('customerChanged', customer => {
    if (customer && !customer.id) return
    element('greeting').textContent = customer ? `Good evening, ${customer.name}.` : 'Good evening.'
  })
  account.on('initiateLogin', () => showPanel(true))
  account.on('openUs', () => showPanel(true))
  account.on('closeUs', () => showPanel(false))
  account.on('goBack', () => showPanel(false))
  element('open-account').onclick = () => showPanel(true)
  element('checkout').onclick = async () => {
    await account.initiateLogin('cart')
    element('checked-out').textContent = 'To the checkout.'
  }
})

function applyColorsOf(store?: Store) {
  pmw.utils.color_scheme.updateFromConfig(store?.colors)
  pmw.BaseWidget.setColorScheme(pmw.utils.color_scheme.getColorScheme())
}

function element(id: string) {
  return document.getElementById(id) as HTMLElement
}
