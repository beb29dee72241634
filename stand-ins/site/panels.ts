import type { pageUtils } from '../../src/bridge/page/page-utils'
import type { PellmoraWidget } from '../../src/bridge/pellmora-widget'
import type { WIDGETS } from '../../src/pages/widgets'

/** The bundle stands in the page before this script. */
type Bundle = PellmoraWidget & typeof WIDGETS & { utils: ReturnType<typeof pageUtils> }
const pmw = (globalThis as unknown as { pellmoraWidget: Bundle }).pellmoraWidget

window.pellmoraWidgetInit = () => {
  pmw.init?.({ api_key: 'tarrow-finch-development-key' })
}

const KEYS = ['customerProfile', 'orderHistory', 'events', 'wineClub', 'notifications']

window.addEventListener('PM_pellmoraWidgetReady', async () => {
  const { BuyButton, CartButton, Container, CustomerProfileWidget, MenuButton, utils } = pmw
  const config = await utils.resource_storage.fetchWebConfig('tarrow-finch')
  const stores = config?.merchant_configs ?? []
  for (const { merchant, colors } of stores) byId('stores').append(door(merchant.name, colors))
  byId('stores').append(door('By night', { background_color: '#1b3038', main_color: '#f2c14e' }))
  wear(stores[0]?.colors)

  utils.addStyle('styles/manifests/store_front/store_front.css')
  const block = place(document.body, 'pellmora-store-front-containers')
  const strip = place(document.body, 'pellmora-store-front-menu-buttons')
  strip.className = 'pellmora-menu-buttons-container'

  const panel = (name: string, onReady: (slot: HTMLElement) => void) => {
    const outer = place(block, `pellmora-${name}-container`)
    const slot = place(outer, `pellmora-${name}`)
    const container = new Container(outer, () => onReady(slot))
    container.setDisplayMode('sideMenu')
    const follow = () => {
      const isOpen = Container.getRegisteredContainers().some(({ opened }) => opened)
      for (const button of BuyButton.getRegisteredButtons())
        button[isOpen ? 'addClass' : 'removeClass']('container-opened')
    }
    container.onOpen(follow)
    container.onClose(follow)
    return container
  }
  const cart = new CartButton(strip)
  const [profile] = KEYS.map((key, position) => {
    const id = `pellmora-${key.replace(/[A-Z]/g, letter => `-${letter}`).toLowerCase()}-button`
    const button_key = `${key}Button`
    return new MenuButton(strip, {
      button_key,
      button_id: id,
      icon_id: `${id}-icon`,
      position: position + 1,
    })
  })
  const cartPanel = panel('cart', slot => {
    new pmw.CartWidget(slot, { disable_location_hash_sync: true }, widget => {
      widget.on('closeUs', () => cartPanel.close())
      widget.setMerchant(stores[0]?.merchant.id ?? '')
    })
  })
  const profilePanel = panel('customer-profile', slot => {
    const widget = new CustomerProfileWidget(slot, { disable_location_hash_sync: true }, () => {
      widget.setMerchant(stores[0]?.merchant.id ?? '')
      widget.on('closeUs', () => profilePanel.close())
      widget.on('goBack', () => profilePanel.close())
    })
  })
  cart.onClick(() => cartPanel.toggle())
  profile?.onClick(() => profilePanel.toggle())

  const parcel = new Container(place(document.body, 'pellmora-parcel-container'), ({ element }) => {
    element.textContent = 'Your parcel leaves Providence tomorrow.'
  })
  byId('parcel').onclick = () => parcel.open()
  new BuyButton(document.body).setText('Ask us')
})

function door(name = '', colors?: object) {
  const button = document.createElement('button')
  button.type = 'button'
  button.textContent = name
  button.onclick = () => wear(colors)
  return button
}

function wear(colors?: object) {
  pmw.utils.color_scheme.updateFromConfig(colors)
  pmw.BaseWidget.setColorScheme(pmw.utils.color_scheme.getColorScheme())
}

function place(parent: Element, id: string) {
  const element = document.createElement('div')
  element.id = id
  parent.append(element)
  return element
}

function byId(id: string) {
  return document.getElementById(id) as HTMLElement
}
