import type { ActionStep } from '../client/records/container'
import type { SearchParams } from '../client/records/search'

/**
 * The window that performs an action. The phone app is a single window, which performs all of them.
 * - `everyWindow`: each window does it itself, even if the shopper taps in a custom element on a page without a widget.
 * - `tappedPage`: the page of the widget in which the shopper taps.
 * - `shop`: the store front. A container on another page opens the site's shop page. Any link can start these
 *   actions, so they must only show something of the store.
 * - `merchantsPage`: the page around our widgets.
 */
type Performer = 'everyWindow' | 'tappedPage' | 'shop' | 'merchantsPage'

interface TableRow<By extends Performer, Params> {
  performer: By
  /** The text of the button that a phone shows with a notification. */
  title: string
  /** Other names of the action, which the backend and merchants' pages also send. */
  aliases: readonly string[]
  /** Never set: only tells the compiler which parameters the action has. */
  params?: Params
}

/** Returns a function that makes the table rows for this performer. */
const performedBy =
  <By extends Performer>(performer: By) =>
  <Params>(title: string, ...aliases: string[]): TableRow<By, Params> => ({
    performer,
    title,
    aliases,
  })

const everyWindow = performedBy('everyWindow')
const tappedPage = performedBy('tappedPage')
const shop = performedBy('shop')
const merchantsPage = performedBy('merchantsPage')

/**
 * What a tap on a store's banner, tile, button or notification can do. The backend sends the name of an action,
 * like "openProduct", with its parameters. Where a window lacks an action that it has to perform, the compiler
 * reports it.
 */
const ACTION_TABLE = {
  /** Performs several actions, one after the other. */
  performNestedActions: everyWindow<{ actions?: ActionStep[] }>('Open', 'perform_nested_actions'),
  openProduct: shop<{ id: string; merchant_id?: string }>(
    'Open Product',
    'open_product',
    'product_page',
  ),
  openProductSearch: shop<{ text: string; title?: string }>(
    'View Products',
    'open_product_search',
    'product_search',
  ),
  /** Opens a web page in a new browser window, or in the window with this `name`, like "_self". */
  openURL: tappedPage<{ url?: string; name?: string }>('Open URL', 'url'),
  useCoupon: tappedPage<{ coupon_name: string }>('Use Coupon', 'use_coupon', 'coupon'),
  /** Lists all products of a basic category, like "red" for red wines. */
  openBasicCategory: shop<{ basic_category: string }>(
    'View Products',
    'open_basic_category',
    'basic_category_page',
  ),
  /** Lists the products that match `query_params`. */
  openProductsQuery: shop<{ title?: string; query_params: SearchParams }>(
    'View Products',
    'open_products_query',
  ),
  /** Opens the phone app's screen with this name, or the panel or page of this name on a merchant's site. */
  goToState: merchantsPage<{ state: string }>('Open Page', 'go_to_state', 'go_to_page'),
  /** Opens a page with lists and banners that the store has arranged, not a category of products. */
  openCategory: shop<{ container_id: string; title?: string; query_params?: SearchParams }>(
    'Open Page',
    'open_category',
  ),
  /** Lists the products that match `query_params`, with the store's `section_text` above the list. */
  openProducts: shop<{ title?: string; query_params: SearchParams; section_text?: string }>(
    'View Products',
    'query_products',
  ),
  openEvent: shop<{ event_id: string; merchant_id: string }>(
    'Open Event',
    'open_event',
    'event_page',
  ),
  /** Changes the phone app to another store. On a merchant's site, only the merchant's own code can do this. */
  changeMerchant: merchantsPage<{ merchant_id: string }>('Change Merchant', 'change_merchant'),
  showMessage: tappedPage<{ type: string; message: string }>('Show Message', 'show_message'),
  /** Sends a form to the backend. */
  postToURL: everyWindow<PostParams>('Submit', 'post_to_url'),
  noAction: everyWindow<object>('', 'no_action'),
}

export interface PostParams {
  /** The path of the request, within the backend's API. */
  endpoint_url: string
  /**
   * The fields to send. With the type "constant", `value` itself is sent. With "selector", `value` is the CSS
   * selector of an input, whose text is sent.
   */
  post_data?: Record<string, { type: 'constant' | 'selector' | (string & {}); value: unknown }>
  /**
   * Parameters for the next action, if a tap performs several. In their texts, "{{response_data.…}}" is
   * replaced by a part of the backend's answer.
   */
  transform_success?: Record<string, unknown>
}

type ActionTable = typeof ACTION_TABLE
export type ActionName = keyof ActionTable
export type ActionParams = { [Name in ActionName]: NonNullable<ActionTable[Name]['params']> }

/** The functions with which a window performs its actions, like `ActionsOf<'shop'>`. */
export type ActionsOf<By extends Performer> = {
  [Name in ActionName as ActionTable[Name]['performer'] extends By ? Name : never]: (
    params: ActionParams[Name],
    widgetName?: string,
  ) => unknown
}

/** An action with its names. Other companies' scripts can define further actions on our pages. */
export interface ActionSpec {
  name: string
  title: string
  aliases: readonly string[]
  performer?: Performer
}

export const ACTIONS = Object.entries(ACTION_TABLE).map(([name, row]) => ({
  ...row,
  name: name as ActionName,
}))

/** Finds an action by its name or one of its other names. */
export function findAction<Spec extends ActionSpec>(
  name: string,
  actions: readonly Spec[],
): Spec | undefined {
  return actions.find(action => action.name === name || action.aliases.includes(name))
}

/** Whether the page around our widgets performs this action, like opening a panel. */
export function isForMerchantsPage(name: string): boolean {
  return findAction(name, ACTIONS)?.performer === 'merchantsPage'
}

/**
 * Performs actions one after the other. Each gets the result of the action before, with its own params added.
 */
export async function performSteps(
  steps: readonly ActionStep[] | null | undefined,
  perform: (name: string, params: object) => Promise<unknown>,
): Promise<unknown> {
  let output: unknown = {}
  for (const { type, params } of steps ?? [])
    output = await perform(type, { ...(typeof output === 'object' ? output : {}), ...params })
  return output
}
