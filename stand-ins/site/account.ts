/*
 * Connects one account widget to all stores in the site's settings, and shows an event beside it.
 * After the bundle's ready event the settings are loaded first, because the stores, their colors
 * and the event's merchant come from them. Opening a store hands its values to the same account
 * widget, while the widget's events move the panel and change the greeting.
 */
import type { WebConfig } from '../../src/client/records/site-config'
import { createPanelOpener } from './pieces/panel-opener'
import { pellmoraWidget } from './pieces/widget-bundle'

type StoreSettings = NonNullable<WebConfig['merchant_configs']>[number]

window.pellmoraWidgetInit = () => {
  pellmoraWidget.init?.({ api_key: 'tarrow-finch-development-key' })
}

window.addEventListener('PM_pellmoraWidgetReady', async () => {
  const config = await pellmoraWidget.utils.resource_storage.fetchWebConfig('tarrow-finch')
  const stores = config?.merchant_configs ?? []
  applyColorsOf(stores[0])
  new pellmoraWidget.EventsWidget('evening', {
    merchant_id: stores[0]?.merchant.id,
    start: '/event/friday-pour',
    disable_location_hash_sync: true,
  })

  // This callback uses `account` and `openStore`, constants that get their values only after the
  // constructor has returned. It must therefore run later, not during the constructor.
  const account = new pellmoraWidget.CustomerProfileWidget('account', {}, () => {
    for (const store of stores) getElement('stores').append(createStoreButton(store))
    openStore(stores[0])
    account.loadFromCookie()
  })
  // Without a store, empty strings replace the merchant and the sign-up message of the store that
  // was open before.
  const openStore = (store?: StoreSettings) => {
    applyColorsOf(store)
    account.setMerchant(store?.merchant.id ?? '')
    account.setSignupMessage(store?.signup_message ?? '')
  }
  const createStoreButton = (store: StoreSettings) => {
    const button = document.createElement('button')
    button.type = 'button'
    button.textContent = store.merchant.name ?? ''
    button.onclick = () => openStore(store)
    return button
  }
  const togglePanel = createPanelOpener(getElement('panel'))
  const showPanel = (isOpen: boolean) => {
    togglePanel(isOpen)
    if (isOpen) account.opened()
    else account.closed()
  }

  account.on('customerChanged', customer => {
    // A customer without an id leaves the greeting as it is. Only a missing customer brings back
    // the one without a name.
    if (customer && !customer.id) return
    getElement('greeting').textContent = customer
      ? `Good evening, ${customer.name}.`
      : 'Good evening.'
  })
  account.on('initiateLogin', () => showPanel(true))
  account.on('openUs', () => showPanel(true))
  account.on('closeUs', () => showPanel(false))
  account.on('goBack', () => showPanel(false))
  getElement('open-account').onclick = () => showPanel(true)
  getElement('checkout').onclick = async () => {
    // The text below appears only once the login promise is fulfilled.
    await account.initiateLogin('cart')
    getElement('checked-out').textContent = 'To the checkout.'
  }
})

function applyColorsOf(store?: StoreSettings) {
  pellmoraWidget.utils.color_scheme.updateFromConfig(store?.colors)
  pellmoraWidget.BaseWidget.setColorScheme(pellmoraWidget.utils.color_scheme.getColorScheme())
}

function getElement(id: string) {
  return document.getElementById(id) as HTMLElement
}
