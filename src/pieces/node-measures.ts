import type { ContainerParams, NodeParams, NodeRecord } from '../client/records/container'

export type Style = Record<string, string | undefined>

/** In px: the widest window of a phone. In wider windows, a store's values for desktops count. */
const PHONE_WIDTH = 480

/** What a store has set for a container, or for a node: one picture, text or product in a container. */
export type LayoutParams = Partial<ContainerParams & NodeParams>
type LayoutSetting = 'width' | 'height' | 'padding_right' | 'padding_left' | 'image_url'

/**
 * The value that the store has set for windows of this width. If the value for desktops is missing or 0, the
 * value for phones counts on desktops, too.
 */
export function phoneOrDesktopParam(params: LayoutParams, key: LayoutSetting, windowWidth: number) {
  return (windowWidth > PHONE_WIDTH && params[`desktop_${key}`]) || params[key]
}

/** Whether a size is a percentage: a plain number like 50, but not 0. Any other size is a CSS length. */
export const isPercentNumber = (value: unknown) =>
  Boolean(value) && /^\d+(\.\d+)?$/.test(String(value))
export const cssLength = (value: unknown) => (value == null ? undefined : String(value))

/**
 * Returns a function that calculates the width or the height of a node for CSS. That function's `freeSpace` is
 * the space in px to leave free beside the node.
 *
 * A height in percent also refers to the width of the container's content (`contentWidth`), so that pictures
 * keep their proportions. Until this width is measured it is 0, and the browser calculates the size.
 */
export function createNodeSizeFunction(
  params: LayoutParams,
  windowWidth: number,
  contentWidth: number,
) {
  return (key: 'width' | 'height', freeSpace = 0, unit = '%') => {
    const value = phoneOrDesktopParam(params, key, windowWidth)
    if (!isPercentNumber(value)) return cssLength(value)
    if (!contentWidth) return `calc(${value}${unit} - ${freeSpace}px)`
    return `${(contentWidth * Number(value)) / 100 - freeSpace}px`
  }
}

/** The CSS for a node's shadow and corners, which its picture and its placeholder share. */
export function shadowAndCorners(params?: LayoutParams | null): Style {
  const valueOrInitial = (value: unknown) =>
    typeof value === 'string' && value ? value : 'initial'
  return {
    'box-shadow': valueOrInitial(params?.box_shadow),
    'border-radius': valueOrInitial(params?.border_radius),
  }
}

/** The size of a node in a row that can be swiped. */
export function rowNodeStyle(
  { type, params }: NodeRecord,
  sizeOf: ReturnType<typeof createNodeSizeFunction>,
): Style {
  const rightSpace = Number(params?.right_space) || 0
  const size =
    type === 'product'
      ? { width: '210px', 'min-width': '180px', 'max-width': sizeOf('width'), height: 'auto' }
      : { width: sizeOf('width'), height: sizeOf('height', rightSpace) }
  return { ...size, 'margin-right': `${rightSpace}px` }
}
