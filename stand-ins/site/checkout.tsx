/*
 * Joins a cart widget, an account widget and a product shelf on one checkout page. The two widgets
 * don't call each other: the page listens to their events and passes them on. Requests to change
 * the shopper's account go from the cart to the account widget, and the changed customer comes
 * back through `customerChanged`. The colors are set before either widget is created, and each
 * widget has a panel that opens and closes with it.
 */
import { call, register } from '../../src/bridge/remote-function'
import { CartStore } from '../../src/models/cart-store'
import { formatMoney } from '../../src/tools/money'
import { mount } from '../../src/view/redraw'
import { PROVIDENCE_ID } from '../backend/shop/stores'
import { createPanelOpener } from './pieces/panel-opener'
import { pellmoraWidget } from './pieces/widget-bundle'
import { Shelf } from './widgets/cart/shelf'

const DARK_COLORS = {
  pm_yellow: '#f2c14e',
  pm_main_alt: '#f2c14e',
  pm_header: '#14242b',
  pm_black: '#1b3038',
  pm_background_alt: '#9fb4bb',
}

const PRODUCT_IDS_BY_STORE = {
  [PROVIDENCE_ID]: ['vellorotta-barbera', 'torrebruna-crianza', 'verenna-vermentino'],
}

window.pellmoraWidgetInit = () => {
  pellmoraWidget.init?.({ api_key: 'tarrow-finch-development-key' })
}

window.addEventListener('PM_pellmoraWidgetReady', async () => {
  const config = await pellmoraWidget.utils.resource_storage.fetchWebConfig('tarrow-finch')
  // The word may stand anywhere in the query, so both `?dark` and `?theme=dark` choose the dark
  // colors.
  const dark = location.search.includes('dark')
  pellmoraWidget.utils.color_scheme.updateFromConfig(config?.colors)
  // These have to come after the merchant's colors, which would otherwise replace them, and before
  // the finished scheme goes to the widgets.
  if (dark) pellmoraWidget.utils.color_scheme.update(DARK_COLORS)
  pellmoraWidget.BaseWidget.setColorScheme(pellmoraWidget.utils.color_scheme.getColorScheme())

  const cart = new pellmoraWidget.CartWidget('cart', { disable_location_hash_sync: true }, () => {
    cart.setOrigin(`app://tarrow-finch/${location.pathname}`)
  })
  const account = new pellmoraWidget.CustomerProfileWidget('account', {}, () => {
    account.setMerchant(PROVIDENCE_ID)
    account.loadFromCookie()
  })

  const panels = { cart, account }
  const togglePanel = {
    cart: createPanelOpener(getElement('cart-panel')),
    account: createPanelOpener(getElement('account-panel')),
  }
  // Moves the panel and tells its widget in the same step, so that the two agree on whether it is
  // open.
  const showPanel = (name: keyof typeof panels, isOpen: boolean) => {
    togglePanel[name](isOpen)
    if (isOpen) panels[name].opened()
    else panels[name].closed()
  }
  getElement('open-cart').onclick = () => showPanel('cart', true)
  cart.on('closeUs', () => showPanel('cart', false))
  cart.on('openUs', () => showPanel('cart', true))
  account.on('openUs', () => showPanel('account', true))
  account.on('closeUs', () => showPanel('account', false))
  account.on('goBack', () => showPanel('account', false))
  account.on('initiateLogin', () => showPanel('account', true))

  // When the shopper changes their account in the cart's checkout, the account's widget makes the change.
  cart.on('customerLogin', async () => {
    // The cart's panel opens again only after the login promise is fulfilled, so the shopper
    // returns to the checkout when the account widget has finished.
    await account.initiateLogin('cart')
    showPanel('cart', true)
  })
  cart.on('customerLogout', () => account.logout())
  cart.on('customerPhoneChange', phone => account.phoneChange(phone))
  cart.on('addDeliveryAddress', address => account.addDeliveryAddress(address))
  cart.on('addBillingAddress', address => account.addBillingAddress(address))
  cart.on('editDeliveryAddress', address => account.editDeliveryAddress(address))
  cart.on('editBillingAddress', address => account.editBillingAddress(address))
  cart.on('removeDeliveryAddress', address => account.removeDeliveryAddress(address))
  cart.on('removeBillingAddress', address => account.removeBillingAddress(address))
  cart.on('addCreditCard', card => account.addCreditCard(card))
  cart.on('removeCreditCard', card => account.removeCreditCard(card))
  cart.on('setDefaultCreditCard', card => account.setDefaultCreditCard(card))

  // The id of the shopper whose cart was loaded last, or `undefined` while nobody is signed in.
  let shopperId: string | undefined
  account.on('customerChanged', customer => {
    // A customer without an id is not passed on, and leaves `shopperId` unchanged.
    if (customer && !customer.id) return
    cart.customerChanged(customer)
    // The cart is loaded only when the shopper differs from the one before. If the ids arrive as
    // 7, 7, none, 7, it loads at the first and the last: the second 7 is the same shopper, and the
    // missing customer clears `shopperId`.
    if (customer?.id && customer.id !== shopperId) cart.loadFromRemote(PROVIDENCE_ID)
    shopperId = customer?.id
  })

  cart.onCartContentChange(({ products = [] }) => {
    // `Number` keeps quantities that arrive as text from being joined: '2' and '1' give 3, not
    // '021'. A cart without products counts 0.
    const bottles = products.reduce((sum, { quantity }) => sum + Number(quantity), 0)
    getElement('count').textContent = String(bottles)
  })
  cart.on('transactionSuccess', ({ transactionData }) => {
    getElement('sale').textContent = `Sold for ${formatMoney(transactionData.totalAmount)}.`
  })

  // The shelf works on a `CartStore` of its own, not on the cart widget above.
  const cartCopy = new CartStore('StoreFront')
  const shelf = () => (
    <Shelf
      cart={cartCopy}
      productIdsByStore={PRODUCT_IDS_BY_STORE}
      remoteFunctions={{ call, register }}
    />
  )
  mount(shelf, getElement('shelf'))
})

function getElement(id: string) {
  return document.getElementById(id) as HTMLElement
}
