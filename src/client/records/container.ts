import type { ProductRecord } from './product'

/** One step of what a tap on a button, banner or tile does. */
export interface ActionStep {
  /** The name of an action, or one of its other names. */
  type: string
  params?: Record<string, unknown>
}

/** A page, or a piece of one, as the store arranged it. With nodes it shows no child containers. */
export interface ContainerRecord {
  type: 'vertical_list' | 'horizontal_list' | 'tiles' | 'slider'
  params?: ContainerParams
  containers?: ContainerRecord[]
  nodes?: NodeRecord[]
}

/** Whether anything is in it, at any depth: a title above nothing would look broken. */
export function hasContent(
  { nodes, containers }: ContainerRecord,
  isShown: (node: NodeRecord) => boolean,
): boolean {
  return Boolean(nodes?.some(isShown) || containers?.some(inner => hasContent(inner, isShown)))
}

/** A plain number is a share in percent, any other text a length of the style language. */
type Extent = number | string | null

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
  right_space?: number
  box_shadow?: string | null
  border_radius?: string | null
}

export interface ContainerParams extends SizeParams {
  show_container_title?: boolean
  /** What "Show all" does; without it there is no such control. */
  actions?: ActionStep[]
  padding_right?: number | null
  desktop_padding_right?: number | null
  padding_left?: number | null
  desktop_padding_left?: number | null
}

/** One thing in a container. */
export interface NodeRecord {
  type: 'button' | 'event' | 'image' | 'input' | 'product' | 'text'
  params: NodeParams
  actions?: ActionStep[]
}

export interface NodeParams extends SizeParams {
  track_views?: boolean
  /** Markup. */
  text?: string
  banner_text?: string
  start_time?: string
  end_time?: string
  input_id?: string
  input_placeholder?: string
  input_value?: string
  product?: ProductRecord
  /** The picture chosen for the window's width; written by this system. */
  current_image_url?: string | null
}

/** A category in a store's menu. */
export interface HeaderCategoryRecord {
  title?: string
  views?: string[]
  basic_categories?: string[]
}
