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
 * The key of a panel's widget in `pellmoraWidget`, where merchants' code finds it: `cart` is the cart's
 * widget, and `cartContainer` the panel around it. Only the chat's widget has another key than its panel's
 * name, because `pellmoraWidget.chat` is the object that places the chat.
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
   * The ids of the panel's elements begin with this: for "pellmora-cart", the panel is
   * "pellmora-cart-container" and its button "pellmora-cart-button".
   */
  readonly idPrefix: string
  /** The id of the element with the widget, inside the panel. By default it is `id`. */
  readonly widgetId?: string
  /**
   * Whether the panel takes the page's whole edge, with the floating buttons beside it. Other panels are
   * pop-ups.
   */
  readonly opensAtPageEdge?: boolean
  /** Whether the floating buttons move while this pop-up is open, as they do beside a panel at the edge. */
  readonly movesFloatingButtons?: boolean
  /**
   * Whether merchants' code may open and close the panel itself. Their code then calls the panel's
   * `notifyOpen` or `notifyClose`, which update the buttons.
   */
  readonly hasNotifyMethods?: boolean
  /** When the panel opens, analytics count a view of this path. */
  readonly analyticsPath?: string
  /** Messages from the widget's page for which merchants' code can set callbacks. */
  readonly merchantCallbacks?: readonly string[]
  /** Creates the panel's widget in `element`, for the deployer that has asked for the panel. */
  createWidget(
    element: Element,
    onReady: () => void,
    panels: SidePanels,
    deployer: DeployerWithPanels,
  ): Widget
  /** Called once, when the merchant's page has the panel, even if merchants' code has placed it. */
  onPlaced?(panels: SidePanels): void
  /**
   * Called when the widget's own page has loaded. Sets callbacks for the widget's messages, which let it work
   * together with the other panels. Not called for a widget that merchants' code has placed.
   */
  addListeners?(widget: Widget, panels: SidePanels): void
  /**
   * Tells the widget for which store the merchant's page is. `hasChanged` means that the page was for another
   * store before.
   */
  setStore?(widget: Widget, panels: SidePanels, hasChanged: boolean): void
}

/**
 * What the panels need from a deployer. Deployers are the classes with which merchants' code places parts of
 * the shop, and most of them place panels, too.
 */
export interface DeployerWithPanels {
  /** The element of the merchant's page in which the deployer places its part of the shop. */
  readonly element?: Element
  readonly config?: ProviderConfig
  getMerchantId(): string
  /** Names this part of the page, for the backend's records of orders: "app://storefront.12". */
  getOrigin(): string
  readonly signupMessage?: string
  /** The store's record, if the deployer has it. Otherwise the account's page gets only the store's id. */
  readonly mainMerchant?: MerchantRecord
  /**
   * The store of the shopper's cart. Deployers whose cart is always for `getMerchantId()` don't have this.
   */
  getCartStoreId?(): string
  /** Whether the other panels close when one opens. */
  readonly closesOtherPanels?: boolean
  /** Whether a wine club opens in the merchant's page, and not in the panel with all clubs. */
  readonly shouldLinkToPlanPage?: boolean
  /** Receives a panel's `merchantCallbacks`, and its `goBack`. */
  onPanelMessage?(panel: PanelName, message: string, data: unknown): void
  onPanelOpened?(panel: PanelName): void
  onPanelClosed?(panel: PanelName): void
  /** Shows a product that the shopper has tapped in a panel. */
  openProduct?(product: ProductRecord): void
  /** Performs an action that the shopper has chosen in a panel, like that of a notification. */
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
