import type {
  ContainerParams,
  ContainerRecord,
  NodeParams,
  NodeRecord,
} from '../../client/records/container'

export type Style = Record<string, string | undefined>

/** The widest window that is a phone's: from here on the measures for the desktop count. */
const PHONE = 480
/** What tiles and lists keep free beside and below a node. */
const GAP = 8

type Params = Partial<ContainerParams & NodeParams>
type Key = 'width' | 'height' | 'padding_right' | 'padding_left' | 'image_url'

/** What a store wants for this window. A desktop's 0 or nothing leaves the phone's. */
export function chosen(params: Params, key: Key, windowWidth: number) {
  return (windowWidth > PHONE && params[`desktop_${key}`]) || params[key]
}

/** A plain number is a share; anything else is a length that stands as it is, also a bare 0. */
const isShare = (value: unknown) => Boolean(value) && /^\d+(\.\d+)?$/.test(String(value))
const textOf = (value: unknown) => (value == null ? undefined : String(value))

/** How a container stands among its siblings: their container says how they flow. */
export function containerStyle(
  params: Params,
  within: ContainerRecord['type'],
  windowWidth: number,
): Style {
  const extent = (key: 'width' | 'height', unit: string) => {
    const value = chosen(params, key, windowWidth)
    return isShare(value) ? `${value}${unit}` : textOf(value)
  }
  const padding = (key: 'padding_right' | 'padding_left') => {
    const value = chosen(params, key, windowWidth)
    return value == null ? undefined : `${value}px`
  }
  const isSized = within === 'horizontal_list' || within === 'tiles'
  return {
    ...(isSized && { width: extent('width', '%'), height: extent('height', 'vw') }),
    'padding-right': padding('padding_right'),
    'padding-left': padding('padding_left'),
  }
}

/** Shadow and corners, which a node's picture and placeholder share. */
export function nodeInnerStyle({ params }: NodeRecord): Style {
  const given = (value: unknown) => (typeof value === 'string' && value ? value : 'initial')
  return {
    'box-shadow': given(params.box_shadow),
    'border-radius': given(params.border_radius),
  }
}

/**
 * How large a node is. Heights are shares of the content's width, too, so that pictures keep their
 * shape; while nobody has measured that width, the browser works it out.
 */
export function nodeStyle(
  node: NodeRecord,
  within: ContainerRecord['type'],
  windowWidth: number,
  contentWidth: number,
): Style {
  const { params } = node
  const extent = (key: 'width' | 'height', less: number, unit = '%') => {
    const value = chosen(params, key, windowWidth)
    if (!isShare(value)) return textOf(value)
    if (!contentWidth) return `calc(${value}${unit} - ${less}px)`
    return `${(contentWidth * Number(value)) / 100 - less}px`
  }
  const inner = nodeInnerStyle(node)
  const isProduct = node.type === 'product'
  const space = Number(params.right_space) || 0
  switch (within) {
    case 'horizontal_list': {
      const sizes = isProduct
        ? { width: '210px', 'min-width': '180px', 'max-width': extent('width', 0), height: 'auto' }
        : { width: extent('width', 0), height: extent('height', space) }
      return { ...inner, ...sizes, 'margin-right': `${space}px` }
    }
    case 'slider':
      return {
        ...inner,
        width: extent('width', 0),
        height: isProduct ? 'auto' : extent('height', 0, 'vw'),
      }
    default:
      return {
        ...inner,
        width: extent('width', GAP),
        height: isProduct ? 'auto' : extent('height', GAP, 'vw'),
      }
  }
}
