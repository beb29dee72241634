import type { ProductRecord } from './product'

/** One of the steps that a tap on a button, banner or tile starts. */
export interface ActionStep {
  /** The name of an action, like "openProduct". */
  type: string
  params?: Record<string, unknown>
}

/**
 * A page or a part of a page, as the store has arranged it. It shows items like products (`nodes`), or
 * smaller parts (`containers`). If a record has both, our pages show only its `nodes`; custom elements can
 * show both.
 */
export interface ContainerRecord {
  type: 'vertical_list' | 'horizontal_list' | 'tiles' | 'slider'
  params?: ContainerParams
  containers?: ContainerRecord[]
  /** The items of this container, like products, pictures and texts. */
  nodes?: NodeRecord[]
}

/** Whether there is an item to show in the container, or in a container inside it. */
export function hasContent(
  { nodes, containers }: ContainerRecord,
  isShown: (node: NodeRecord) => boolean,
): boolean {
  return Boolean(nodes?.some(isShown) || containers?.some(inner => hasContent(inner, isShown)))
}

/** `50` and `'50'` mean 50%. Any other value is a CSS length, like `'20px'`. */
type PercentOrLength = number | string | null

/**
 * Fields that begin with `desktop_` replace the field without this prefix in windows that are wider than a
 * phone.
 */
interface ContainerOrNodeParams {
  id?: string
  title?: string
  width?: PercentOrLength
  desktop_width?: PercentOrLength
  height?: PercentOrLength
  desktop_height?: PercentOrLength
  image_url?: string | null
  desktop_image_url?: string | null
  /** Whether an item's title shows on its picture. Containers use `show_container_title` instead. */
  show_title?: boolean
  show_border?: boolean
  /** Whether a coloured area fills the picture's place until the picture has loaded. */
  show_placeholder?: boolean
  /** The free space to the right of the item, in pixels. */
  right_space?: number
  box_shadow?: string | null
  border_radius?: string | null
}

export interface ContainerParams extends ContainerOrNodeParams {
  /** Whether `title` shows as a heading above the container. */
  show_container_title?: boolean
  /** What a tap on "Show all" does; if missing, "Show all" isn't shown. */
  actions?: ActionStep[]
  /** The free space inside the container at its right edge, in pixels. */
  padding_right?: number | null
  desktop_padding_right?: number | null
  /** The free space inside the container at its left edge, in pixels. */
  padding_left?: number | null
  desktop_padding_left?: number | null
}

/** A product, a picture or another item in a container. */
export interface NodeRecord {
  type: 'button' | 'event' | 'image' | 'input' | 'product' | 'text'
  params: NodeParams
  /** What a tap on the item does. */
  actions?: ActionStep[]
}

export interface NodeParams extends ContainerOrNodeParams {
  /** Whether statistics count how often shoppers see the item. */
  track_views?: boolean
  /** The content of a text or a button, as HTML. */
  text?: string
  /** A short label on an event's picture, like "Free". Plain text. */
  banner_text?: string
  start_time?: string
  end_time?: string
  /** The `id` of the HTML input. */
  input_id?: string
  /** The hint in the empty field. */
  input_placeholder?: string
  /** The field's text, which changes as the shopper types. */
  input_value?: string
  product?: ProductRecord
  /**
   * The picture that is shown: `image_url` or `desktop_image_url`, depending on the window's width. Set by
   * our pages, not by the backend.
   */
  current_image_url?: string | null
}

/** A category in a store's menu. */
export interface HeaderCategoryRecord {
  title?: string
  /** The main categories whose products this menu entry shows, like "wine". */
  views?: string[]
  /** The finer categories in the submenu of this entry, like "red" within "wine". */
  basic_categories?: string[]
}
