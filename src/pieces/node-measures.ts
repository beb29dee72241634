import type { ContainerParams, NodeParams, NodeRecord } from '../client/records/container'

export type Style = Record<string, string | undefined>

/** In px: the widest window of a phone. Wider windows use what the store has set for desktops. */
const PHONE_WIDTH = 480

/** What a store has set for a container (a block of a page) or a node (a picture, text or product in it). */
export type LayoutParams = Partial<ContainerParams & NodeParams>
type LayoutKey = 'width' | 'height' | 'padding_right' | 'padding_left' | 'image_url'

/**
 * What the store has set for phones or for desktops, depending on the window's width. If the setting for
 * desktops is missing or 0, desktops use the setting for phones.
 */
export function phoneOrDesktopParam(params: LayoutParams, key: LayoutKey, windowWidth: number) {
  return (windowWidth > PHONE_WIDTH && params[`desktop_${key}`]) || params[key]
}

/**
 * Whether a size is a percentage: a plain number like 50, but not 0. Any other size is a CSS length, like
 * "50px".
 */
export const isPercentNumber = (value: unknown) =>
  Boolean(value) && /^\d+(\.\d+)?$/.test(String(value))
export const cssLength = (value: unknown) => (value == null ? undefined : String(value))

/**
 * Returns a function that calculates a node's CSS width or height. Both can be a percentage of `contentWidth`, the
 * container's width, so that pictures keep their proportions. While `contentWidth` is still 0, the browser calculates
 * the size. `freeSpace`, in px, is subtracted from a percentage, so that there is space beside the node. `unit` is the
 * unit of a percentage while `contentWidth` is still 0.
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
