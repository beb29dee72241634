import { widgetAnalytics } from '../../bridge/analytics/widget-analytics'
import { pellmoraWidget } from '../../bridge/pellmora-widget'
import type { ProductRecord } from '../../client/records/product'
import { service } from '../../tools/service'
import { withTimeout } from '../../tools/with-timeout'
import type { BaseWidget } from '../../widgets/base-widget'
import { BuyButton } from '../../widgets/buy-button'
import type { CartWidget } from '../../widgets/cart-widget'
import type { EventOfSite } from '../../widgets/linked-event'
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

/** How long a page may take to turn to what is wanted before its panel opens, in ms. */
export const TURN_TIMEOUT = 300

/**
 * The panels beside a merchant's page. There is one of each, however many parts of the page ask for
 * them: two carts would both take each bottle. Where a merchant's own code has placed one, it stays as
 * that code has it.
 *
 * Widgets and panels are read from the global whenever something happens, because a merchant's own
 * code may put others in their place.
 */
export class SidePanels {
  private readonly users = new Set<PanelsUser>()
  /** Resolved for each panel of the page once its own page listens. */
  private readonly ready: { [Name in PanelName]?: Promise<unknown> } = {}
  /** Resolved for each of ours once it can be opened: it begins closed. */
  private readonly standing: { [Name in PanelName]?: Promise<void> } = {}

  /** The panels are for the store of who came first. */
  get host(): PanelsUser {
    return [...this.users][0]!
  }

  /** What else is on the page shows no products. */
  get shop() {
    return [...this.users].find(user => user.performAction) ?? this.host
  }

  get storeOfCart() {
    return this.host.storeOfCart?.() ?? this.host.getMerchantId()
  }

  /** A merchant's router may have put this user in the place of others, who would count orders again. */
  addUser(user: PanelsUser) {
    const store = this.users.size && this.storeOfCart
    for (const other of this.users)
      if (other.element?.isConnected === false) this.users.delete(other)
    this.users.add(user)
    if (store && store !== this.storeOfCart)
      for (const name of PANEL_NAMES) if (this.standing[name]) this.tellStore(name, true)
  }

  /** Places it, unless the page has one. Resolves once its page listens. */
  place<Name extends PanelName>(name: Name, user: PanelsUser): Promise<PanelWidgets[Name]> {
    this.addUser(user)
    return this.ensureWidget(name, user)
  }

  /** The same for one panel that needs another. */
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

  /** What a button opens. A shopper who wants it before its turn has come gets it as soon as can be. */
  async preparePanel(name: PanelName) {
    restoreSlots()
    if (this.users.size && !panelOf(name)) void this.ensureWidget(name)
    await this.standing[name]
    return panelOf(name)
  }

  open(name: PanelName) {
    panelOf(name)?.open(this.host.opensAlone || !planOf(name).isAtEdge)
  }

  close(name: PanelName) {
    panelOf(name)?.close()
  }

  /** Closes a panel in which the shopper goes back. Whose page it is may show where she came from. */
  closeAndGoBack(name: PanelName) {
    this.close(name)
    for (const user of this.users) user.panelSays?.(name, 'goBack', undefined)
  }

  /** A bottle of which a panel speaks. */
  showInShop(from: PanelName, product: ProductRecord) {
    this.close(from)
    this.shop.openProduct?.(product)
  }

  /** Opens the cart alone, at what `turn` has its page show. */
  async showInCart(turn: (cart: CartWidget) => Promise<unknown>) {
    await withTimeout(TURN_TIMEOUT, this.ensureWidget('cart').then(turn))
    // Its page may have asked a guest to sign in, and opens when she has.
    if (!panelOf('customerProfile')?.opened) await this.show('cart')
  }

  async showEvent({ id, merchantId, findsStore }: EventOfSite) {
    await this.preparePanel('events')
    const list = widgetOf('events')
    list?.showEvent(merchantId, id, findsStore)
    // What was there before would show for a moment.
    if (list) await withTimeout(TURN_TIMEOUT, list.turnedTo(id))
    await this.show('events')
  }

  /** Opens it alone, as soon as it can be. */
  async show(name: PanelName) {
    const panel = await this.preparePanel(name)
    panel?.open(true)
  }

  /** What leads to a screen of the phone app opens the panel, or the site's page, that shows the same here. */
  tryToPerform(action: string, params: unknown) {
    const { state } = Object(params)
    if (action !== 'goToState') return false
    const page = sitePage(state)
    if (page) location.assign(page)
    else if (hasPanel(state)) void this.show(state)
    else return false
    return true
  }

  /** Resolves once the shopper has signed in, who was asked to for the sake of something else. */
  async signIn(from: string) {
    // Whoever has tapped sees soon that a slow account is on its way.
    const slow = setTimeout(() => this.open('customerProfile'), 100)
    const account = await this.ensureWidget('customerProfile')
    clearTimeout(slow)
    await account.initiateLogin(from)
  }

  async signInAndReturn(name: PanelName) {
    await this.signIn(name)
    this.open(name)
  }

  /** Begins closed. */
  private async make(name: PanelName, user: PanelsUser) {
    const plan = planOf(name)
    // A router may have taken it out of the page by the time that the panel's sheet has come.
    const slot = ensureSlot(name)
    let panel!: Panel
    const ready = new Promise<BaseWidget>(resolve => {
      this.standing[name] = new Promise(stands => {
        panel = new Panel(slot, () => {
          const widget = plan.place(slot.firstElementChild!, () => resolve(widget), this, user)
          Object.assign(pellmoraWidget, { [globalName(name)]: widget })
          stands()
        })
      })
    })
    if (plan.isAtEdge) panel.setDisplayMode('sideMenu')
    Object.assign(pellmoraWidget, { [`${name}Container`]: panel })
    this.openAndClose(name, panel)

    const widget = await ready
    for (const news of plan.forwardedMessages ?? [])
      widget.on(news as 'opened', (data: unknown) => {
        for (const user of this.users) user.panelSays?.(name, news, data)
      })
    widget.on('openUs', () => this.open(name))
    widget.on('closeUs', () => this.close(name))
    widget.onPerformAction((action, params) => {
      this.close(name)
      if (!this.tryToPerform(action, params)) this.shop.performAction?.({ action, params })
    })
    widget.onRestart = () => this.tellStore(name)
    plan.connect?.(widget, this)
    this.tellStore(name)
  }

  private openAndClose(name: PanelName, panel: Panel) {
    const { isMovedByOthers, trackedView } = planOf(name)
    const moved = (isOpen: boolean) => {
      markButtons(isOpen ? name : undefined)
      for (const user of this.users)
        if (isOpen) user.panelOpened?.(name)
        else user.panelClosed?.(name)
    }
    if (isMovedByOthers)
      Object.assign(panel, {
        notifyOpen: () => setTimeout(() => moved(true)),
        notifyClose: () => setTimeout(() => moved(false)),
      })
    panel.onOpen(() => {
      const { notifyOpen = () => moved(true) } = panelOf(name) ?? {}
      notifyOpen()
      if (trackedView) widgetAnalytics.trackView(...trackedView)
      widgetOf(name)?.opened()
    })
    panel.onClose(() => {
      const { notifyClose = () => moved(false) } = panelOf(name) ?? {}
      notifyClose()
      widgetOf(name)?.closed()
    })
  }

  private tellStore(name: PanelName, hasChanged = false) {
    const widget = widgetOf(name) as BaseWidget | undefined
    if (widget) planOf(name).tellStore?.(widget, this, hasChanged)
  }
}

export const sidePanels = service(() => new SidePanels())

/** On wide screens the floating buttons stand beside an open panel. */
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
    // Each by itself: for both at once a browser goes through a merchant's whole page.
    const byId = document.querySelectorAll(`#${id}`)
    for (const button of [...byId, ...document.getElementsByClassName(id)]) {
      button.setAttribute('aria-expanded', String(isOpen))
      button.classList.toggle('opened', isOpen)
    }
  }
}
