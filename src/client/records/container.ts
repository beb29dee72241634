import type { ProductRecord } from './product'

/** One of the steps that a tap on a button, banner or tile starts. */
export interface ActionStep {
  /** The name of an action, or an alias of it. */
  type: string
  params?: Record<string, unknown>
}

/** A page or a part of it, as the store has arranged it. If it has `nodes`, `containers` aren't shown. */
export interface ContainerRecord {
  type: 'vertical_list' | 'horizontal_list' | 'tiles' | 'slider'
  params?: ContainerParams
  containers?: ContainerRecord[]
  nodes?: NodeRecord[]
}

/** Whether a container shows anything, at any depth. If not, its title must be left out, too. */
export function hasContent(
  { nodes, containers }: ContainerRecord,
  isShown: (node: NodeRecord) => boolean,
): boolean {
  return Boolean(nodes?.some(isShown) || containers?.some(inner => hasContent(inner, isShown)))
}

/** A number, also as a text, is a percentage; any other text is a CSS length. */
type Extent = number | string | null

/**
 * Fields that begin with `desktop_` replace the field without this prefix in windows that are wider than a
 * phone.
 */
interface SizeParams {
  id?: string
  title?: string
  width?: Extent
  desktop_width?: Extent
  height?: Extent
  desktop_height?: Extent
  image_url?: string | null
  desktop_image_url?: string | null
  show_title?: boolean
  show_border?: boolean
  show_placeholder?: boolean
  /** The free space to the right of the item, in pixels. */
  right_space?: number
  box_shadow?: string | null
  border_radius?: string | null
}

export interface ContainerParams extends SizeParams {
  show_container_title?: boolean
  /** What a tap on "Show all" does; if missing, "Show all" isn't shown. */
  actions?: ActionStep[]
  padding_right?: number | null
  desktop_padding_right?: number | null
  padding_left?: number | null
  desktop_padding_left?: number | null
}

/** An item in a container. */
export interface NodeRecord {
  type: 'button' | 'event' | 'image' | 'input' | 'product' | 'text'
  params: NodeParams
  actions?: ActionStep[]
}

export interface NodeParams extends SizeParams {
  /** Whether statistics count how often shoppers see the item. */
  track_views?: boolean
  /** HTML. */
  text?: string
  banner_text?: string
  start_time?: string
  end_time?: string
  input_id?: string
  input_placeholder?: string
  input_value?: string
  product?: ProductRecord
  /** The picture for the window's width; set by this system, not by the backend. */
  current_image_url?: string | null
}

/** A category in a store's menu. */
export interface HeaderCategoryRecord {
  title?: string
  /** The main categories of its products, like "wine". */
  views?: string[]
  /** The products' categories within the main ones, like "red". */
  basic_categories?: string[]
}
