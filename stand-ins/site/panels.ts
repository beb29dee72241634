/*
 * Builds a store front around the widget bundle: buttons for colours, a strip of menu buttons, and
 * side panels for the cart and the customer's profile. Apart from `init`, the bundle is used only
 * once it has sent its ready event. The handler then loads the configuration, applies the colours,
 * adds the elements, and finally ties the buttons to the panels, which fill themselves when their
 * containers are ready.
 */
import { pellmoraWidget } from './pieces/widget-bundle'

// Set on `window` so that code outside this module can start the bundle. Without an `init` it does
// nothing.
window.pellmoraWidgetInit = () => {
  pellmoraWidget.init?.({ api_key: 'tarrow-finch-development-key' })
}

/**
 * The order counts: it gives the positions on the strip, starting from 1, and the first name must
 * stay the profile, whose button is picked out by its place below.
 */
const MENU_BUTTON_NAMES = ['customerProfile', 'orderHistory', 'events', 'wineClub', 'notifications']

window.addEventListener('PM_pellmoraWidgetReady', async () => {
  const { BuyButton, CartButton, Container, CustomerProfileWidget, MenuButton, utils } =
    pellmoraWidget
  const config = await utils.resource_storage.fetchWebConfig('tarrow-finch')
  // Without a configuration there are no stores, and only the "By night" button is added.
  const stores = config?.merchant_configs ?? []
  for (const { merchant, colors } of stores)
    getElement('stores').append(createColorButton(merchant.name, colors))
  getElement('stores').append(
    createColorButton('By night', { background_color: '#1b3038', main_color: '#f2c14e' }),
  )
  applyColors(stores[0]?.colors)

  utils.addStyle('styles/manifests/store_front/store_front.css')
  const block = addElement(document.body, 'pellmora-store-front-containers')
  const strip = addElement(document.body, 'pellmora-store-front-menu-buttons')
  strip.className = 'pellmora-menu-buttons-container'

  // Adds a container with a slot inside, so `cart` gives `pellmora-cart` within
  // `pellmora-cart-container`. The widget is created by `onReady`, not here, and the returned
  // container lets a button open and close the panel.
  const addPanel = (name: string, onReady: (slot: HTMLElement) => void) => {
    const outer = addElement(block, `pellmora-${name}-container`)
    const slot = addElement(outer, `pellmora-${name}`)
    const container = new Container(outer, () => onReady(slot))
    container.setDisplayMode('sideMenu')
    const markBuyButtons = () => {
      // Looks at all containers, not just the one that changed. If the cart closes while the
      // profile is open, the buy buttons keep their class.
      const isOpen = Container.getRegisteredContainers().some(({ opened }) => opened)
      for (const button of BuyButton.getRegisteredButtons())
        button[isOpen ? 'addClass' : 'removeClass']('container-opened')
    }
    container.onOpen(markBuyButtons)
    container.onClose(markBuyButtons)
    return container
  }
  const cart = new CartButton(strip)
  const [profile] = MENU_BUTTON_NAMES.map((buttonName, position) => {
    // Turns capitals into hyphens and small letters: `orderHistory` gives
    // `pellmora-order-history-button`.
    const id = `pellmora-${buttonName.replace(/[A-Z]/g, letter => `-${letter}`).toLowerCase()}-button`
    const button_key = `${buttonName}Button`
    return new MenuButton(strip, {
      button_key,
      button_id: id,
      icon_id: `${id}-icon`,
      position: position + 1,
    })
  })
  const cartPanel = addPanel('cart', slot => {
    new pellmoraWidget.CartWidget(slot, { disable_location_hash_sync: true }, widget => {
      // `cartPanel` is still being assigned when this function is passed on, so it is read only
      // later, when the event comes.
      widget.on('closeUs', () => cartPanel.close())
      widget.setMerchant(stores[0]?.merchant.id ?? '')
    })
  })
  const profilePanel = addPanel('customer-profile', slot => {
    // The callback uses the constant `widget`, so it must not run before the constructor has
    // returned; reading the constant earlier would throw. The cart above gets its widget as a
    // parameter and has no such condition.
    const widget = new CustomerProfileWidget(slot, { disable_location_hash_sync: true }, () => {
      widget.setMerchant(stores[0]?.merchant.id ?? '')
      widget.on('closeUs', () => profilePanel.close())
      widget.on('goBack', () => profilePanel.close())
    })
  })
  cart.onClick(() => cartPanel.toggle())
  profile?.onClick(() => profilePanel.toggle())

  // Made without `addPanel`, because it shows a plain text and no widget. Opening or closing it
  // therefore doesn't run `markBuyButtons`.
  const parcel = new Container(
    addElement(document.body, 'pellmora-parcel-container'),
    ({ element }) => {
      element.textContent = 'Your parcel leaves Providence tomorrow.'
    },
  )
  getElement('parcel').onclick = () => parcel.open()
  new BuyButton(document.body).setText('Ask us')
})

function createColorButton(name = '', colors?: object) {
  const button = document.createElement('button')
  button.type = 'button'
  button.textContent = name
  button.onclick = () => applyColors(colors)
  return button
}

/**
 * First updates the shared scheme, then hands the result to the widgets. The other way round, they
 * would get the colours from before the click.
 */
function applyColors(colors?: object) {
  pellmoraWidget.utils.color_scheme.updateFromConfig(colors)
  pellmoraWidget.BaseWidget.setColorScheme(pellmoraWidget.utils.color_scheme.getColorScheme())
}

function addElement(parent: Element, id: string) {
  const element = document.createElement('div')
  element.id = id
  parent.append(element)
  return element
}

/**
 * The cast leaves out null, so the page must have an element with this id.
 */
function getElement(id: string) {
  return document.getElementById(id) as HTMLElement
}
