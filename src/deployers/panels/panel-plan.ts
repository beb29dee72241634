import { pellmoraWidget } from '../../bridge/pellmora-widget'
import type { SidePanel } from '../../bridge/side-panel'
import type { MerchantRecord } from '../../client/records/merchant'
import type { ProductRecord } from '../../client/records/product'
import type { ProviderConfig } from '../site/provider-config'
import type { PANELS } from './all-panels'
import type { SidePanels } from './side-panels'

export type PanelName = keyof typeof PANELS
export type PanelWidgets = {
  [Name in PanelName]: (typeof PANELS)[Name] extends PanelPlan<infer Widget> ? Widget : never
}

/** On the global the widget `cart` stands in the panel `cartContainer`. `chat` is who has placed that. */
type GlobalName<Name extends PanelName> = Name extends 'chat' ? 'chatWidget' : Name

type GlobalWidgets = { [Name in PanelName as GlobalName<Name>]?: PanelWidgets[Name] }
type PanelContainers = { [Name in PanelName as `${Name}Container`]?: SidePanel }

declare module '../../bridge/pellmora-widget' {
  interface PellmoraWidget extends PanelContainers, GlobalWidgets {}
}

/** What a panel over a merchant's page is for. How it comes there, opens and closes is the same for all. */
export interface PanelPlan<Widget> {
  /** Of the widget's element. The panel around it ends in "-container", its button in "-button". */
  readonly id: string
  /** Where the widget's element has an id of its own. */
  readonly widgetId?: string
  /** The page's whole edge, with the buttons beside it. Others are pop-ups. */
  readonly isAtEdge?: boolean
  /** The page's buttons have a class while it is open, as with a panel at the edge. */
  readonly marksButtons?: boolean
  /** Code of the page's own may move it, and then sets the buttons right with `notifyOpen`. */
  readonly isMovedByOthers?: boolean
  /** As what an opening is counted, if it is. */
  readonly trackedView?: readonly [title: string, path: string]
  /** What it says that a merchant's own code may want to hear. */
  readonly forwardedMessages?: readonly string[]
  /** `user` is who wants it there. */
  place(element: Element, onReady: () => void, page: SidePanels, user: PanelsUser): Widget
  /** It is on the page, as one of ours or of that page's own. */
  onPresent?(page: SidePanels): void
  /** One of ours, whose page listens: here it is answered what it asks of the others. */
  connect?(widget: Widget, page: SidePanels): void
  /** What one of ours has to know of the store that the page is for, or is for from now on. */
  tellStore?(widget: Widget, page: SidePanels, hasChanged: boolean): void
}

/** Whoever places panels on a page, or uses those that are there. */
export interface PanelsUser {
  /** Where it stands on the page, if it does. */
  readonly element?: Element
  readonly config?: ProviderConfig
  getMerchantId(): string
  /** For whom orders are counted. */
  getOrigin(): string
  readonly signupMessage?: string
  /** The store of the account, where more than its id is known. */
  readonly mainMerchant?: MerchantRecord
  /** At which store the shopper's cart was left, if not at the page's own. */
  storeOfCart?(): string
  /** A panel that opens closes the others. */
  readonly opensAlone?: boolean
  /** Clubs open on the page, and not where all of them are. */
  readonly shouldLinkToPlanPage?: boolean
  /** One of a panel's `forwardedMessages`, or `goBack`. */
  panelSays?(panel: PanelName, news: string, data: unknown): void
  panelOpened?(panel: PanelName): void
  panelClosed?(panel: PanelName): void
  /** Who shows the store's products also shows those that a panel speaks of. */
  openProduct?(product: ProductRecord): void
  /** The same for whatever else a panel's page offers to do, like a notification. */
  performAction?(request: { action: string; params?: unknown }): void
}

/** What the page has there now: code of its own may have put another in its place. */
export function widgetOf<Name extends PanelName>(name: Name): PanelWidgets[Name] | undefined {
  return pellmoraWidget[globalName(name)] as PanelWidgets[Name] | undefined
}

export function globalName(name: PanelName): GlobalName<PanelName> {
  return name === 'chat' ? 'chatWidget' : name
}

export function panelOf(name: PanelName): SidePanel | undefined {
  return pellmoraWidget[`${name}Container`]
}
