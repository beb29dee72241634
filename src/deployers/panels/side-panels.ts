import { widgetAnalytics } from '../../bridge/analytics/widget-analytics'
import { pellmoraWidget } from '../../bridge/pellmora-widget'
import type { ProductRecord } from '../../client/records/product'
import { service } from '../../tools/service'
import { withTimeout } from '../../tools/with-timeout'
import type { BaseWidget } from '../../widgets/base-widget'
import { BuyButton } from '../../widgets/buy-button'
import type { CartWidget } from '../../widgets/cart-widget'
import type { EventLink } from '../../widgets/linked-event'
import { Panel } from '../../widgets/panel'
import { sitePage } from '../links/site-page'
import { PANEL_NAMES, planOf } from './all-panels'
import {
  globalName,
  type PanelName,
  type PanelsUser,
  type PanelWidgets,
  panelOf,
  widgetOf,
} from './panel-plan'
import { ensureSlot, hasPanel, restoreSlots } from './slots'

/** How long a panel waits for its page to show the wanted screen before it opens, in ms. */
export const TURN_TIMEOUT = 300

/**
 * The panels of a merchant's page. Deployers, the classes with which merchants' code places parts of the shop,
 * ask for them. The page has only one panel of each kind, however many deployers ask for it: with two carts,
 * each product would be added twice. A panel that merchants' code has placed itself stays as it is.
 *
 * Widgets and panels are read from `pellmoraWidget` each time, because merchants' code may replace them.
 */
export class SidePanels {
  /** The page's deployers, in the order in which they came. */
  private readonly users = new Set<PanelsUser>()
  /** For each panel, a promise that resolves once the panel's page has loaded. */
  private readonly ready: { [Name in PanelName]?: Promise<unknown> } = {}
  /** For each panel of ours, a promise that resolves once the panel can be opened. */
  private readonly openable: { [Name in PanelName]?: Promise<void> } = {}

  /** The deployer that came first. The panels are for its store. */
  get host(): PanelsUser {
    return [...this.users][0]!
  }

  /** The deployer that shows the store's products. If the page has none, the first deployer. */
  get shop() {
    return [...this.users].find(user => user.performAction) ?? this.host
  }

  /** The store to which the cart belongs. */
  get storeOfCart() {
    return this.host.storeOfCart?.() ?? this.host.getMerchantId()
  }

  /**
   * Adds a deployer. Removes those whose element a merchant's router has taken out of the page: otherwise
   * each order would count for them, too.
   */
  addUser(user: PanelsUser) {
    const store = this.users.size && this.storeOfCart
    for (const other of this.users)
      if (other.element?.isConnected === false) this.users.delete(other)
    this.users.add(user)
    if (store && store !== this.storeOfCart)
      for (const name of PANEL_NAMES) if (this.openable[name]) this.setStore(name, true)
  }

  /** Places a panel, unless the page has it already. Resolves once the panel's page has loaded. */
  place<Name extends PanelName>(name: Name, user: PanelsUser): Promise<PanelWidgets[Name]> {
    this.addUser(user)
    return this.ensureWidget(name, user)
  }

  /**
   * Resolves with a panel's widget once the panel's page has loaded. Places the panel if the page lacks it.
   * Unlike `place`, this adds no deployer.
   */
  async ensureWidget<Name extends PanelName>(
    name: Name,
    user = this.shop,
  ): Promise<PanelWidgets[Name]> {
    if (!this.ready[name]) {
      this.ready[name] = panelOf(name) ? Promise.resolve() : this.make(name, user)
      planOf(name).onPresent?.(this)
    }
    await this.ready[name]
    return widgetOf(name)!
  }

  /** Resolves with the panel once it can be opened. A panel that hasn't been placed yet is placed now. */
  async preparePanel(name: PanelName) {
    restoreSlots()
    if (this.users.size && !panelOf(name)) void this.ensureWidget(name)
    await this.openable[name]
    return panelOf(name)
  }

  open(name: PanelName) {
    panelOf(name)?.open(this.host.closesOthers || !planOf(name).isAtEdge)
  }

  close(name: PanelName) {
    panelOf(name)?.close()
  }

  /**
   * Closes a panel in which the shopper has gone back. A deployer may then open the panel from which she
   * came.
   */
  closeAndGoBack(name: PanelName) {
    this.close(name)
    for (const user of this.users) user.panelSays?.(name, 'goBack', undefined)
  }

  /** Closes the panel in which the shopper has tapped a product, and shows this product in the shop. */
  showInShop(from: PanelName, product: ProductRecord) {
    this.close(from)
    this.shop.openProduct?.(product)
  }

  /**
   * Opens the cart's panel and closes the others. Before that, `turn` makes the cart's page show the wanted
   * screen.
   */
  async showInCart(turn: (cart: CartWidget) => Promise<unknown>) {
    await withTimeout(TURN_TIMEOUT, this.ensureWidget('cart').then(turn))
    // The cart's page may have asked a guest to sign in: then the cart opens after the sign-in.
    if (!panelOf('customerProfile')?.opened) await this.show('cart')
  }

  async showEvent({ id, merchantId, isStoreGuessed }: EventLink) {
    await this.preparePanel('events')
    const list = widgetOf('events')
    list?.showEvent(merchantId, id, isStoreGuessed)
    // The panel opens once its page shows this event: otherwise the page's last screen would show for a
    // moment.
    if (list) await withTimeout(TURN_TIMEOUT, list.whenShown(id))
    await this.show('events')
  }

  /** Opens a panel as soon as possible, and closes the others. */
  async show(name: PanelName) {
    const panel = await this.preparePanel(name)
    panel?.open(true)
  }

  /**
   * Performs an action that leads to a screen of the phone app: on a merchant's page, a panel or a page of
   * the site shows the same. Returns false for other actions.
   */
  tryToPerform(action: string, params: unknown) {
    const { state } = Object(params)
    if (action !== 'goToState') return false
    const page = sitePage(state)
    if (page) location.assign(page)
    else if (hasPanel(state)) void this.show(state)
    else return false
    return true
  }

  /** Asks the shopper to sign in, and resolves once she has. `from` names the panel that needs it. */
  async signIn(from: string) {
    // Opens the panel even before a slow account has loaded: the shopper sees that her tap has worked.
    const openTimer = setTimeout(() => this.open('customerProfile'), 100)
    const account = await this.ensureWidget('customerProfile')
    clearTimeout(openTimer)
    await account.initiateLogin(from)
  }

  /** Lets the shopper sign in, and then opens this panel again. */
  async signInAndReturn(name: PanelName) {
    await this.signIn(name)
    this.open(name)
  }

  /** Places a panel, which is closed at first. */
  private async make(name: PanelName, user: PanelsUser) {
    const plan = planOf(name)
    // The element has to be found now: a merchant's router may remove it from the page before the panel's
    // style sheet has loaded.
    const slot = ensureSlot(name)
    let panel!: Panel
    const ready = new Promise<BaseWidget>(resolve => {
      this.openable[name] = new Promise(resolveOpenable => {
        panel = new Panel(slot, () => {
          const widget = plan.place(slot.firstElementChild!, () => resolve(widget), this, user)
          Object.assign(pellmoraWidget, { [globalName(name)]: widget })
          resolveOpenable()
        })
      })
    })
    if (plan.isAtEdge) panel.setDisplayMode('sideMenu')
    Object.assign(pellmoraWidget, { [`${name}Container`]: panel })
    this.followPanel(name, panel)

    const widget = await ready
    for (const message of plan.forwardedMessages ?? [])
      widget.on(message as 'opened', (data: unknown) => {
        for (const user of this.users) user.panelSays?.(name, message, data)
      })
    widget.on('openUs', () => this.open(name))
    widget.on('closeUs', () => this.close(name))
    widget.onPerformAction((action, params) => {
      this.close(name)
      if (!this.tryToPerform(action, params)) this.shop.performAction?.({ action, params })
    })
    widget.onRestart = () => this.setStore(name)
    plan.connect?.(widget, this)
    this.setStore(name)
  }

  /** Tells the page's buttons and deployers whenever the panel opens or closes. */
  private followPanel(name: PanelName, panel: Panel) {
    const { isOpenedByOthers, trackedView } = planOf(name)
    const onToggled = (isOpen: boolean) => {
      markButtons(isOpen ? name : undefined)
      for (const user of this.users)
        if (isOpen) user.panelOpened?.(name)
        else user.panelClosed?.(name)
    }
    if (isOpenedByOthers)
      Object.assign(panel, {
        notifyOpen: () => setTimeout(() => onToggled(true)),
        notifyClose: () => setTimeout(() => onToggled(false)),
      })
    panel.onOpen(() => {
      const { notifyOpen = () => onToggled(true) } = panelOf(name) ?? {}
      notifyOpen()
      if (trackedView) widgetAnalytics.trackView(...trackedView)
      widgetOf(name)?.opened()
    })
    panel.onClose(() => {
      const { notifyClose = () => onToggled(false) } = panelOf(name) ?? {}
      notifyClose()
      widgetOf(name)?.closed()
    })
  }

  /** Tells a panel's widget for which store the page is. */
  private setStore(name: PanelName, hasChanged = false) {
    const widget = widgetOf(name) as BaseWidget | undefined
    if (widget) planOf(name).setStore?.(widget, this, hasChanged)
  }
}

export const sidePanels = service(() => new SidePanels())

/**
 * Marks the page's buttons while a panel is open. On wide screens the floating buttons move beside the panel.
 */
function markButtons(opened?: PanelName) {
  const isOpen = PANEL_NAMES.some(name => {
    const { isAtEdge, marksButtons } = planOf(name)
    return (isAtEdge || marksButtons) && (name === opened || panelOf(name)?.opened)
  })
  for (const button of BuyButton.getRegisteredButtons())
    if (isOpen) button.addClass('container-opened')
    else button.removeClass('container-opened')
  for (const name of PANEL_NAMES) {
    if (sitePage(name)) continue
    const id = `${planOf(name).id}-button`
    const isOpen = panelOf(name)?.opened ?? false
    // Searches by id and by class separately: both are fast, but for one selector with both, a browser would
    // go through the merchant's whole page.
    const byId = document.querySelectorAll(`#${id}`)
    for (const button of [...byId, ...document.getElementsByClassName(id)]) {
      button.setAttribute('aria-expanded', String(isOpen))
      button.classList.toggle('opened', isOpen)
    }
  }
}
