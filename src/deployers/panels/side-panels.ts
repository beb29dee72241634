import type { ActionsOf } from '../../bridge/action-table'
import { widgetAnalytics } from '../../bridge/analytics/widget-analytics'
import { pellmoraWidget } from '../../bridge/pellmora-widget'
import type { SidePanel } from '../../bridge/side-panel'
import type { ProductRecord } from '../../client/records/product'
import { lazyService } from '../../tools/lazy-service'
import type { PublicText } from '../../tools/public-text'
import { waitAtMost } from '../../tools/wait-at-most'
import type { BaseWidget } from '../../widgets/base-widget'
import { BuyButton } from '../../widgets/buy-button'
import type { CartWidget } from '../../widgets/cart-widget'
import type { EventLink } from '../../widgets/linked-event'
import { Panel } from '../../widgets/panel'
import { getPagePath } from '../links/page-paths'
import { getPanelDefinition, PANEL_NAMES } from './all-panels'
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
export const SCREEN_CHANGE_TIMEOUT_MS = 300

/**
 * The panels of a merchant's page, like the cart and the account. A panel is an element that opens over the
 * page, with a widget inside.
 *
 * Deployers, the classes with which merchants' code places parts of the shop, share these panels: with two
 * carts on a page, each product would be added twice.
 *
 * Merchants' code may replace a panel or its widget, so both are read from `pellmoraWidget` each time.
 */
export class SidePanels {
  /** The objects that have placed a part of the shop on this page, the oldest first. */
  private readonly deployers = new Set<DeployerWithPanels>()
  /** Promises that resolve once a panel's page has loaded, or at once for a panel of merchants' code. */
  private readonly whenLoaded: { [Name in PanelName]?: Promise<unknown> } = {}
  /** Only for panels that this class has placed: a promise that resolves once the panel can be opened. */
  private readonly whenOpenable: { [Name in PanelName]?: Promise<void> } = {}

  /** The actions of the merchant's page. They return false if the page can't do this. */
  private readonly actions = {
    // `state` names a screen of the phone app, like "events". Here, the panel or the page of this name opens.
    goToState: ({ state }) => {
      const page = getPagePath(state)
      if (page) location.assign(page)
      else if (canShowPanel(state)) void this.openWhenReady(state)
      else return false
      return true
    },
    // Merchants' code can replace `performAction` by its own `onPerformAction`, and open the other store.
    changeMerchant: () => false,
  } satisfies ActionsOf<'merchantsPage'>

  /** The first part of the shop that was placed on this page. The cart and the account are for its store. */
  get mainDeployer(): DeployerWithPanels {
    return [...this.deployers][0]!
  }

  /** The part of the shop that can open products and searches. If there is none, it is `mainDeployer`. */
  get productsDeployer() {
    return [...this.deployers].find(deployer => deployer.performAction) ?? this.mainDeployer
  }

  /** The id of the store to which the cart belongs. */
  get cartStoreId() {
    return this.mainDeployer.getCartStoreId?.() ?? this.mainDeployer.getMerchantId()
  }

  /**
   * Adds a part of the shop. Removes the parts whose element is no longer in the page: otherwise an order
   * would also run callbacks of a page that the shopper has left.
   */
  addDeployer(deployer: DeployerWithPanels) {
    const oldStoreId = this.deployers.size && this.cartStoreId
    for (const other of this.deployers)
      if (other.element?.isConnected === false) this.deployers.delete(other)
    this.deployers.add(deployer)
    if (oldStoreId && oldStoreId !== this.cartStoreId)
      for (const name of PANEL_NAMES) if (this.whenOpenable[name]) this.updatePanelStore(name, true)
  }

  /**
   * Places a panel for a part of the shop, if the page doesn't have the panel yet. Resolves once the panel's
   * page has loaded.
   */
  place<Name extends PanelName>(
    name: Name,
    deployer: DeployerWithPanels,
  ): Promise<PanelWidgets[Name]> {
    this.addDeployer(deployer)
    return this.ensureWidget(name, deployer)
  }

  /**
   * Resolves with a panel's widget once the widget's page has loaded. Places the panel first if the
   * merchant's page doesn't have it.
   */
  async ensureWidget<Name extends PanelName>(
    name: Name,
    deployer = this.productsDeployer,
  ): Promise<PanelWidgets[Name]> {
    if (!this.whenLoaded[name]) {
      this.whenLoaded[name] = panelOf(name) ? Promise.resolve() : this.createPanel(name, deployer)
      getPanelDefinition(name).onPlaced?.(this)
    }
    await this.whenLoaded[name]
    return widgetOf(name)!
  }

  /** Resolves with the panel once it can be opened. A panel that hasn't been placed yet is placed now. */
  async preparePanel(name: PanelName) {
    restoreSlots()
    if (this.deployers.size && !panelOf(name)) void this.ensureWidget(name)
    await this.whenOpenable[name]
    return panelOf(name)
  }

  /**
   * Opens a panel if the page has it. `openWhenReady` places a missing panel first. A step back opens `replaced`
   * again, a panel that has closed for this one.
   */
  open(name: PanelName, replaced?: SidePanel) {
    panelOf(name)?.open(
      this.mainDeployer.closesOtherPanels || !getPanelDefinition(name).opensAtPageEdge,
      replaced,
    )
  }

  close(name: PanelName) {
    panelOf(name)?.close()
  }

  /**
   * Closes a panel in which the shopper has tapped "back". On a page for wine clubs, the panel with the clubs
   * then opens again.
   */
  leavePanel(name: PanelName) {
    this.close(name)
    for (const deployer of this.deployers) deployer.onPanelMessage?.(name, 'goBack', undefined)
  }

  /** Closes the panel in which the shopper has tapped a product, and shows this product in the shop. */
  showInShop(from: PanelName, product: ProductRecord) {
    this.close(from)
    this.productsDeployer.openProduct?.(product)
  }

  /**
   * Opens the cart's panel and closes the others. Before that, `showScreen` makes the cart's page show the
   * wanted screen.
   */
  async showInCart(showScreen: (cart: CartWidget) => Promise<unknown>) {
    await waitAtMost(SCREEN_CHANGE_TIMEOUT_MS, this.ensureWidget('cart').then(showScreen))
    // The cart's page may have asked a guest to sign in: then the cart opens after the sign-in.
    if (!panelOf('customerProfile')?.opened) await this.openWhenReady('cart')
  }

  async showEvent({ id, merchantId, isStoreGuessed }: EventLink) {
    await this.preparePanel('events')
    const list = widgetOf('events')
    list?.showEvent(merchantId, id, isStoreGuessed)
    // The panel waits a moment for its page to show this event. Otherwise the shopper would first see the
    // page's last screen.
    if (list) await waitAtMost(SCREEN_CHANGE_TIMEOUT_MS, list.whenShown(id))
    await this.openWhenReady('events')
  }

  /** Places a panel if necessary, opens it as soon as possible, and closes the others. */
  async openWhenReady(name: PanelName) {
    const panel = await this.preparePanel(name)
    panel?.open(true)
  }

  /** Performs an action of the merchant's page. Returns false for all others, which need the shop's products. */
  readonly performAction = (action: string, params: unknown) =>
    Object.hasOwn(this.actions, action) && this.actions[action as 'goToState'](Object(params))

  /** Resolves once the shopper has signed in. `from` names the panel that asks for the sign-in. */
  async signIn(from: string) {
    // If the account's page loads slowly, its panel opens empty: the shopper sees that the tap has worked.
    const openTimer = setTimeout(() => this.open('customerProfile'), 100)
    const account = await this.ensureWidget('customerProfile')
    clearTimeout(openTimer)
    await account.initiateLogin(from)
  }

  /** Lets the shopper sign in, and then opens the panel `name` again. */
  async signInAndReturn(name: PanelName) {
    await this.signIn(name)
    this.open(name)
  }

  /** Adds a closed panel to the page. Resolves once the panel's page has loaded. */
  private async createPanel(name: PanelName, deployer: DeployerWithPanels) {
    const definition = getPanelDefinition(name)
    // The panel's empty element is looked up now, and not when the panel's style sheet has loaded. By then,
    // the merchant's page may have removed the element.
    const slot = ensureSlot(name)
    let panel!: Panel
    const ready = new Promise<BaseWidget>(resolve => {
      this.whenOpenable[name] = new Promise(resolveOpenable => {
        panel = new Panel(slot, () => {
          const widget = definition.createWidget(
            slot.firstElementChild!,
            () => resolve(widget),
            this,
            deployer,
          )
          Object.assign(pellmoraWidget, { [widgetKey(name)]: widget })
          resolveOpenable()
        })
      })
    })
    if (definition.opensAtPageEdge && !deployer.opensOnlyPopUps) panel.setDisplayMode('sideMenu')
    Object.assign(pellmoraWidget, { [`${name}Container`]: panel })
    this.listenToPanel(name, panel)

    const widget = await ready
    for (const message of definition.forwardedMessages ?? [])
      widget.on(message as 'opened', (data: unknown) => {
        for (const deployer of this.deployers) deployer.onPanelMessage?.(name, message, data)
      })
    widget.on('openUs', () => this.open(name))
    widget.on('closeUs', () => this.close(name))
    widget.onPerformAction((action, params) => {
      this.close(name)
      if (!this.performAction(action, params))
        this.productsDeployer.performAction?.({ action, params })
    })
    widget.onRestart = () => this.updatePanelStore(name)
    definition.addListeners?.(widget, this)
    this.updatePanelStore(name)
  }

  /** Whenever the panel opens or closes, marks its buttons and calls `onPanelOpened` or `onPanelClosed`. */
  private listenToPanel(name: PanelName, panel: Panel) {
    const { hasNotifyOpen, analyticsPath } = getPanelDefinition(name)
    const onToggled = (isOpen: boolean) => {
      markPanelButtons(isOpen ? name : undefined)
      for (const deployer of this.deployers)
        if (isOpen) deployer.onPanelOpened?.(name)
        else deployer.onPanelClosed?.(name)
    }
    if (hasNotifyOpen)
      Object.assign(panel, {
        notifyOpen: () => setTimeout(() => onToggled(true)),
        notifyClose: () => setTimeout(() => onToggled(false)),
      })
    panel.onOpen(() => {
      const { notifyOpen = () => onToggled(true) } = panelOf(name) ?? {}
      notifyOpen()
      if (analyticsPath && !this.mainDeployer.hidesPanelViews)
        widgetAnalytics.trackView(name, analyticsPath as PublicText)
      widgetOf(name)?.opened()
    })
    panel.onClose(() => {
      const { notifyClose = () => onToggled(false) } = panelOf(name) ?? {}
      notifyClose()
      widgetOf(name)?.closed()
    })
  }

  private updatePanelStore(name: PanelName, hasChanged = false) {
    const widget = widgetOf(name) as BaseWidget | undefined
    if (widget) getPanelDefinition(name).setStore?.(widget, this, hasChanged)
  }
}

export const sidePanels = lazyService(() => new SidePanels())

/**
 * Marks the page's buttons while a panel is open. On wide screens, marked floating buttons move beside a panel
 * at the page's edge.
 */
function markPanelButtons(openingPanel?: PanelName) {
  const isOpen = PANEL_NAMES.some(name => {
    const { opensAtPageEdge, movesFloatingButtons } = getPanelDefinition(name)
    return (
      (opensAtPageEdge || movesFloatingButtons) && (name === openingPanel || panelOf(name)?.opened)
    )
  })
  for (const button of BuyButton.getRegisteredButtons())
    if (isOpen) button.addClass('container-opened')
    else button.removeClass('container-opened')
  for (const name of PANEL_NAMES) {
    if (getPagePath(name)) continue
    const id = `${getPanelDefinition(name).idPrefix}-button`
    const isOpen = panelOf(name)?.opened ?? false
    // These two searches are fast. For a single selector with the id and the class, a browser would go
    // through the merchant's whole page.
    const byId = document.querySelectorAll(`#${id}`)
    for (const button of [...byId, ...document.getElementsByClassName(id)]) {
      button.setAttribute('aria-expanded', String(isOpen))
      button.classList.toggle('opened', isOpen)
    }
  }
}
