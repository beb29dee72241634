import type { ActionStep } from '../client/records/container'
import type { SearchParams } from '../client/records/search'

/**
 * What a tap on a banner, a tile or a notification can do. The backend sends the name of an action, like
 * "openProduct", with these parameters.
 */
export interface ActionParams {
  /** Performs several actions, one after the other. */
  performNestedActions: { actions?: ActionStep[] }
  openProduct: { id: string; merchant_id?: string }
  openProductSearch: { text: string; title?: string }
  /** Opens a web page in a new browser window, or in the window with this `name`, like "_self". */
  openURL: { url?: string; name?: string }
  useCoupon: { coupon_name: string }
  /** Lists all products of a basic category, like "red" for red wines. */
  openBasicCategory: { basic_category: string }
  /** Lists the products that match `query_params`. */
  openProductsQuery: { title?: string; query_params: SearchParams }
  /** Opens the phone app's screen with this name, or the panel or page of this name on a merchant's site. */
  goToState: { state: string }
  /** Opens a page with lists and banners that the store has arranged, not a category of products. */
  openCategory: { container_id: string; title?: string; query_params?: SearchParams }
  /** Lists the products that match `query_params`, with the store's `section_text` above the list. */
  openProducts: { title?: string; query_params: SearchParams; section_text?: string }
  openEvent: { event_id: string; merchant_id: string }
  changeMerchant: { merchant_id: string }
  showMessage: { type: string; message: string }
  postToURL: PostParams
  noAction: object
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

export type ActionName = keyof ActionParams

interface ActionSpec {
  name: ActionName
  /** The text of the button that a phone shows with a notification. */
  title: string
  /** Other names of the action, which the backend and merchants' pages also send. */
  aliases: readonly string[]
  /** True for actions that only show something of the store. Any link can start these actions. */
  isAllowedInLinks?: true
}

export const ACTIONS: readonly ActionSpec[] = [
  { name: 'performNestedActions', title: 'Open', aliases: ['perform_nested_actions'] },
  {
    name: 'openProduct',
    title: 'Open Product',
    aliases: ['open_product', 'product_page'],
    isAllowedInLinks: true,
  },
  {
    name: 'openProductSearch',
    title: 'View Products',
    aliases: ['open_product_search', 'product_search'],
    isAllowedInLinks: true,
  },
  { name: 'openURL', title: 'Open URL', aliases: ['url'] },
  { name: 'useCoupon', title: 'Use Coupon', aliases: ['use_coupon', 'coupon'] },
  {
    name: 'openBasicCategory',
    title: 'View Products',
    aliases: ['open_basic_category', 'basic_category_page'],
    isAllowedInLinks: true,
  },
  {
    name: 'openProductsQuery',
    title: 'View Products',
    aliases: ['open_products_query'],
    isAllowedInLinks: true,
  },
  { name: 'goToState', title: 'Open Page', aliases: ['go_to_state', 'go_to_page'] },
  {
    name: 'openCategory',
    title: 'Open Page',
    aliases: ['open_category'],
    isAllowedInLinks: true,
  },
  {
    name: 'openProducts',
    title: 'View Products',
    aliases: ['query_products'],
    isAllowedInLinks: true,
  },
  {
    name: 'openEvent',
    title: 'Open Event',
    aliases: ['open_event', 'event_page'],
    isAllowedInLinks: true,
  },
  { name: 'changeMerchant', title: 'Change Merchant', aliases: ['change_merchant'] },
  { name: 'showMessage', title: 'Show Message', aliases: ['show_message'] },
  { name: 'postToURL', title: 'Submit', aliases: ['post_to_url'] },
  { name: 'noAction', title: '', aliases: ['no_action'] },
]

export function findAction(name: string): ActionSpec | undefined {
  return ACTIONS.find(action => action.name === name || action.aliases.includes(name))
}
