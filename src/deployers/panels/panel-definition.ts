import { pellmoraWidget } from '../../bridge/pellmora-widget'
import type { SidePanel } from '../../bridge/side-panel'
import type { MerchantRecord } from '../../client/records/merchant'
import type { ProductRecord } from '../../client/records/product'
import type { ProviderConfig } from '../site/provider-config'
import type { PANELS } from './all-panels'
import type { SidePanels } from './side-panels'

export type PanelName = keyof typeof PANELS
export type PanelWidgets = {
  [Name in PanelName]: (typeof PANELS)[Name] extends PanelDefinition<infer Widget> ? Widget : never
}

/**
 * The name by which merchants' code finds the widget in a panel: `pellmoraWidget.cart`. The chat's widget is
 * `chatWidget`, because `pellmoraWidget.chat` is the object that places the chat.
 */
type WidgetKey<Name extends PanelName> = Name extends 'chat' ? 'chatWidget' : Name

type GlobalWidgets = { [Name in PanelName as WidgetKey<Name>]?: PanelWidgets[Name] }
type PanelContainers = { [Name in PanelName as `${Name}Container`]?: SidePanel }

declare module '../../bridge/pellmora-widget' {
  interface SdkGlobal extends PanelContainers, GlobalWidgets {}
}

/**
 * What is special about one panel of a merchant's page, like the cart. `SidePanels` places, opens and closes
 * all panels in the same way.
 */
export interface PanelDefinition<Widget> {
  /**
   * Ids begin with this: for "pellmora-cart", the empty element for the panel is "pellmora-cart-container", and
   * the panel's button is "pellmora-cart-button".
   */
  readonly idPrefix: string
  /** The id of the element with the widget, inside the panel. By default it is `idPrefix`. */
  readonly widgetId?: string
  /** Whether the panel covers one edge of the window, from top to bottom. Other panels are pop-ups. */
  readonly opensAtPageEdge?: boolean
  /** Whether floating buttons have the class "container-opened" while this pop-up is open. */
  readonly movesFloatingButtons?: boolean
  /**
   * Whether the panel has the methods `notifyOpen` and `notifyClose`, which update the page's buttons.
   * Merchants' code calls these methods if it opens and closes the panel in its own way.
   */
  readonly hasNotifyOpen?: boolean
  /** When the panel opens, analytics count a view of this path. */
  readonly analyticsPath?: string
  /** Messages from the widget's page for which merchants' code can set callbacks. */
  readonly forwardedMessages?: readonly string[]
  /** Creates the panel's widget in `element`. `deployer` has the settings of the merchant's page. */
  createWidget(
    element: Element,
    onReady: () => void,
    panels: SidePanels,
    deployer: DeployerWithPanels,
  ): Widget
  /** Called once, when the merchant's page has the panel, even if merchants' code has placed it. */
  onPlaced?(panels: SidePanels): void
  /**
   * Listens to the widget's messages, for example to open the account when the cart's page asks for a
   * sign-in. Not called for a widget that merchants' code has placed.
   */
  addListeners?(widget: Widget, panels: SidePanels): void
  /**
   * Tells the widget for which store the merchant's page is. `hasChanged` means that the page was for another
   * store before.
   */
  setStore?(widget: Widget, panels: SidePanels, hasChanged: boolean): void
}

/**
 * What the panels need from a deployer, which is a class with which merchants' code places a part of the
 * shop.
 */
export interface DeployerWithPanels {
  /** The element of the merchant's page in which the deployer places its part of the shop. */
  readonly element?: Element
  readonly config?: ProviderConfig
  getMerchantId(): string
  /** This page's name in the backend's records of orders, like "app://storefront.12". */
  getOrigin(): string
  readonly signupMessage?: string
  /** The record of the site's first store, if it is known. The account's panel is then for this store. */
  readonly mainMerchant?: MerchantRecord
  /** The store of the shopper's cart, if it can be another store than `getMerchantId()`. */
  getCartStoreId?(): string
  /** Whether the other panels close when one opens. */
  readonly closesOtherPanels?: boolean
  /** Whether the cart and the account open as pop-ups, and not at the page's edge. */
  readonly opensOnlyPopUps?: boolean
  /** Whether analytics count no page view when the cart or the account opens. */
  readonly hidesPanelViews?: boolean
  /** Whether a wine club opens in the merchant's page, and not in the panel with all clubs. */
  readonly shouldLinkToPlanPage?: boolean
  /**
   * Called with a panel's `forwardedMessages`, and with "goBack" when the shopper has tapped "back" in a
   * panel.
   */
  onPanelMessage?(panel: PanelName, message: string, data: unknown): void
  onPanelOpened?(panel: PanelName): void
  onPanelClosed?(panel: PanelName): void
  /** Shows a product that the shopper has tapped in a panel. */
  openProduct?(product: ProductRecord): void
  /** Performs an action that the shopper has chosen in a panel, like a search for wines. */
  performAction?(request: { action: string; params?: unknown }): void
}

/** The panel's widget that the page has now: merchants' code may have replaced ours. */
export function widgetOf<Name extends PanelName>(name: Name): PanelWidgets[Name] | undefined {
  return pellmoraWidget[widgetKey(name)] as PanelWidgets[Name] | undefined
}

export function widgetKey(name: PanelName): WidgetKey<PanelName> {
  return name === 'chat' ? 'chatWidget' : name
}

/** The panel around a widget, if the page has this panel. */
export function panelOf(name: PanelName): SidePanel | undefined {
  return pellmoraWidget[`${name}Container`]
}
