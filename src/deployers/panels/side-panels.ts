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
import { definitionOf, PANEL_NAMES } from './all-panels'
import {
  type DeployerWithPanels,
  type PanelName,
  type PanelWidgets,
  panelOf,
  widgetKey,
  widgetOf,
} from './panel-definition'
import { canShowPanel, ensureSlot, restoreSlots } from './slots'

/** How long a panel waits for its page to show the wanted screen before it opens, in ms. */
export const SCREEN_TIMEOUT_MS = 300

/**
 * The panels of a merchant's page. Deployers, the classes with which merchants' code places parts of the shop,
 * ask for them. The page has only one panel of each kind, however many deployers ask for it: with two carts,
 * each product would be added twice. A panel that merchants' code has placed itself stays as it is.
 *
 * Widgets and panels are read from `pellmoraWidget` each time, because merchants' code may replace them.
 */
export class SidePanels {
  /** The page's deployers, in the order in which they came. */
  private readonly deployers = new Set<DeployerWithPanels>()
  /** For each panel, a promise that resolves once the panel's page has loaded. */
  private readonly ready: { [Name in PanelName]?: Promise<unknown> } = {}
  /** For each panel of ours, a promise that resolves once the panel can be opened. */
  private readonly openable: { [Name in PanelName]?: Promise<void> } = {}

  /** The deployer that came first. The panels are for its store. */
  get firstDeployer(): DeployerWithPanels {
    return [...this.deployers][0]!
  }

  /** The deployer that shows the store's products. If the page has none, the first deployer. */
  get productsDeployer() {
    return [...this.deployers].find(user => user.performAction) ?? this.firstDeployer
  }

  /** The store to which the cart belongs. */
  get cartStoreId() {
    return this.firstDeployer.getCartStoreId?.() ?? this.firstDeployer.getMerchantId()
  }

  /**
   * Adds a deployer. Removes those whose element a merchant's router has taken out of the page: otherwise
   * each order would count for them, too.
   */
  addDeployer(user: DeployerWithPanels) {
    const store = this.deployers.size && this.cartStoreId
    for (const other of this.deployers)
      if (other.element?.isConnected === false) this.deployers.delete(other)
    this.deployers.add(user)
    if (store && store !== this.cartStoreId)
      for (const name of PANEL_NAMES) if (this.openable[name]) this.setStore(name, true)
  }

  /** Places a panel, unless the page has it already. Resolves once the panel's page has loaded. */
  place<Name extends PanelName>(name: Name, user: DeployerWithPanels): Promise<PanelWidgets[Name]> {
    this.addDeployer(user)
    return this.ensureWidget(name, user)
  }

  /**
   * Resolves with a panel's widget once the panel's page has loaded. Places the panel if the page lacks it.
   * Unlike `place`, this adds no deployer.
   */
  async ensureWidget<Name extends PanelName>(
    name: Name,
    user = this.productsDeployer,
  ): Promise<PanelWidgets[Name]> {
    if (!this.ready[name]) {
      this.ready[name] = panelOf(name) ? Promise.resolve() : this.createPanel(name, user)
      definitionOf(name).onPlaced?.(this)
    }
    await this.ready[name]
    return widgetOf(name)!
  }

  /** Resolves with the panel once it can be opened. A panel that hasn't been placed yet is placed now. */
  async preparePanel(name: PanelName) {
    restoreSlots()
    if (this.deployers.size && !panelOf(name)) void this.ensureWidget(name)
    await this.openable[name]
    return panelOf(name)
  }

  open(name: PanelName) {
    panelOf(name)?.open(this.firstDeployer.closesOtherPanels || !definitionOf(name).isAtEdge)
  }

  close(name: PanelName) {
    panelOf(name)?.close()
  }

  /**
   * Closes a panel in which the shopper has gone back. A deployer may then open the panel from which she
   * came.
   */
  leavePanel(name: PanelName) {
    this.close(name)
    for (const user of this.deployers) user.onPanelMessage?.(name, 'goBack', undefined)
  }

  /** Closes the panel in which the shopper has tapped a product, and shows this product in the shop. */
  showInShop(from: PanelName, product: ProductRecord) {
    this.close(from)
    this.productsDeployer.openProduct?.(product)
  }

  /**
   * Opens the cart's panel and closes the others. Before that, `turn` makes the cart's page show the wanted
   * screen.
   */
  async showInCart(turn: (cart: CartWidget) => Promise<unknown>) {
    await withTimeout(SCREEN_TIMEOUT_MS, this.ensureWidget('cart').then(turn))
    // The cart's page may have asked a guest to sign in: then the cart opens after the sign-in.
    if (!panelOf('customerProfile')?.opened) await this.openWhenReady('cart')
  }

  async showEvent({ id, merchantId, isStoreGuessed }: EventLink) {
    await this.preparePanel('events')
    const list = widgetOf('events')
    list?.showEvent(merchantId, id, isStoreGuessed)
    // The panel opens once its page shows this event: otherwise the page's last screen would show for a
    // moment.
    if (list) await withTimeout(SCREEN_TIMEOUT_MS, list.whenShown(id))
    await this.openWhenReady('events')
  }

  /** Opens a panel as soon as possible, and closes the others. */
  async openWhenReady(name: PanelName) {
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
    else if (canShowPanel(state)) void this.openWhenReady(state)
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
  private async createPanel(name: PanelName, user: DeployerWithPanels) {
    const plan = definitionOf(name)
    // The element has to be found now: a merchant's router may remove it from the page before the panel's
    // style sheet has loaded.
    const slot = ensureSlot(name)
    let panel!: Panel
    const ready = new Promise<BaseWidget>(resolve => {
      this.openable[name] = new Promise(resolveOpenable => {
        panel = new Panel(slot, () => {
          const widget = plan.createWidget(
            slot.firstElementChild!,
            () => resolve(widget),
            this,
            user,
          )
          Object.assign(pellmoraWidget, { [widgetKey(name)]: widget })
          resolveOpenable()
        })
      })
    })
    if (plan.isAtEdge) panel.setDisplayMode('sideMenu')
    Object.assign(pellmoraWidget, { [`${name}Container`]: panel })
    this.listenToPanel(name, panel)

    const widget = await ready
    for (const message of plan.messagesForMerchant ?? [])
      widget.on(message as 'opened', (data: unknown) => {
        for (const user of this.deployers) user.onPanelMessage?.(name, message, data)
      })
    widget.on('openUs', () => this.open(name))
    widget.on('closeUs', () => this.close(name))
    widget.onPerformAction((action, params) => {
      this.close(name)
      if (!this.tryToPerform(action, params))
        this.productsDeployer.performAction?.({ action, params })
    })
    widget.onRestart = () => this.setStore(name)
    plan.connect?.(widget, this)
    this.setStore(name)
  }

  /** Tells the page's buttons and deployers whenever the panel opens or closes. */
  private listenToPanel(name: PanelName, panel: Panel) {
    const { isOpenedByMerchant, pageView } = definitionOf(name)
    const onToggled = (isOpen: boolean) => {
      markButtons(isOpen ? name : undefined)
      for (const user of this.deployers)
        if (isOpen) user.onPanelOpened?.(name)
        else user.onPanelClosed?.(name)
    }
    if (isOpenedByMerchant)
      Object.assign(panel, {
        notifyOpen: () => setTimeout(() => onToggled(true)),
        notifyClose: () => setTimeout(() => onToggled(false)),
      })
    panel.onOpen(() => {
      const { notifyOpen = () => onToggled(true) } = panelOf(name) ?? {}
      notifyOpen()
      if (pageView) widgetAnalytics.trackView(...pageView)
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
    if (widget) definitionOf(name).setStore?.(widget, this, hasChanged)
  }
}

export const sidePanels = service(() => new SidePanels())

/**
 * Marks the page's buttons while a panel is open. On wide screens the floating buttons move beside the panel.
 */
function markButtons(opened?: PanelName) {
  const isOpen = PANEL_NAMES.some(name => {
    const { isAtEdge, movesButtons } = definitionOf(name)
    return (isAtEdge || movesButtons) && (name === opened || panelOf(name)?.opened)
  })
  for (const button of BuyButton.getRegisteredButtons())
    if (isOpen) button.addClass('container-opened')
    else button.removeClass('container-opened')
  for (const name of PANEL_NAMES) {
    if (sitePage(name)) continue
    const id = `${definitionOf(name).id}-button`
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
