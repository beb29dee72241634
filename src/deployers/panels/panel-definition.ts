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
 * The name of a panel's widget in `pellmoraWidget`. There `cart` is a widget, and `cartContainer` its panel.
 * Only the chat's widget has another name, because `chat` is its deployer.
 */
type WidgetKey<Name extends PanelName> = Name extends 'chat' ? 'chatWidget' : Name

type GlobalWidgets = { [Name in PanelName as WidgetKey<Name>]?: PanelWidgets[Name] }
type PanelContainers = { [Name in PanelName as `${Name}Container`]?: SidePanel }

declare module '../../bridge/pellmora-widget' {
  interface PellmoraWidget extends PanelContainers, GlobalWidgets {}
}

/**
 * Describes one panel of a merchant's page. `SidePanels` places, opens and closes all panels in the same way.
 */
export interface PanelDefinition<Widget> {
  /**
   * The id of the widget's element. The panel around it has this id with "-container", and its button with
   * "-button".
   */
  readonly id: string
  /** The id of the widget's element, if it differs from `id`. */
  readonly widgetId?: string
  /**
   * Whether the panel takes the page's whole edge, with the floating buttons beside it. Other panels are
   * pop-ups.
   */
  readonly isAtEdge?: boolean
  /** Whether the floating buttons move while this pop-up is open, as they do beside a panel at the edge. */
  readonly movesButtons?: boolean
  /**
   * Whether merchants' code may open and close the panel itself. It then calls `notifyOpen` or `notifyClose`,
   * which update the buttons.
   */
  readonly isOpenedByMerchant?: boolean
  /** The page view that analytics count when the panel opens. */
  readonly pageView?: readonly [title: string, path: string]
  /** Messages of the widget for which merchants' code can have callbacks. */
  readonly messagesForMerchant?: readonly string[]
  /** Creates the panel's widget. `user` is the deployer that has asked for it. */
  createWidget(
    element: Element,
    onReady: () => void,
    page: SidePanels,
    user: DeployerWithPanels,
  ): Widget
  /** Called once the page has the panel, even if merchants' code has placed it. */
  onPlaced?(page: SidePanels): void
  /**
   * Called once the page of a widget of ours has loaded. Connects the widget with the other panels, by
   * callbacks for its messages.
   */
  connect?(widget: Widget, page: SidePanels): void
  /**
   * Tells a widget of ours for which store the merchant's page is. `hasChanged` means that the page was for
   * another store before.
   */
  setStore?(widget: Widget, page: SidePanels, hasChanged: boolean): void
}

/**
 * A deployer that places panels on the page, or uses them. Deployers are the classes with which merchants'
 * code places parts of the shop.
 */
export interface DeployerWithPanels {
  /** The deployer's place on the page, if it has one. */
  readonly element?: Element
  readonly config?: ProviderConfig
  getMerchantId(): string
  /** The name under which orders are counted: "app://storefront.12". */
  getOrigin(): string
  readonly signupMessage?: string
  /** The store's record, if it is known. The account needs it. */
  readonly mainMerchant?: MerchantRecord
  /** The store of the shopper's cart, if that can be another one than the page's. */
  getCartStoreId?(): string
  /** Whether a panel that opens closes the other panels. */
  readonly closesOtherPanels?: boolean
  /** Whether a club opens as a part of the page, and not in the panel with all clubs. */
  readonly shouldLinkToPlanPage?: boolean
  /** Receives a panel's `messagesForMerchant`, and its `goBack`. */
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

export function panelOf(name: PanelName): SidePanel | undefined {
  return pellmoraWidget[`${name}Container`]
}
