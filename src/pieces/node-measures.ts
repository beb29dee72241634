import type { ContainerParams, NodeParams, NodeRecord } from '../client/records/container'

export type Style = Record<string, string | undefined>

/** The widest window that is a phone's: from here on the measures for the desktop count. */
const PHONE = 480

export type Params = Partial<ContainerParams & NodeParams>
type Key = 'width' | 'height' | 'padding_right' | 'padding_left' | 'image_url'

/** What a store wants for this window. A desktop's 0 or nothing leaves the phone's. */
export function paramForWindow(params: Params, key: Key, windowWidth: number) {
  return (windowWidth > PHONE && params[`desktop_${key}`]) || params[key]
}

/** A plain number is a share; anything else is a length that stands as it is, also a bare 0. */
export const isPercentage = (value: unknown) =>
  Boolean(value) && /^\d+(\.\d+)?$/.test(String(value))
export const cssLength = (value: unknown) => (value == null ? undefined : String(value))

/**
 * A node's extents, less what is kept free beside it. Heights are shares of the content's width, too,
 * so that pictures keep their shape; while nobody has measured that width, the browser works it out.
 */
export function sizeFunction(params: Params, windowWidth: number, contentWidth: number) {
  return (key: 'width' | 'height', less = 0, unit = '%') => {
    const value = paramForWindow(params, key, windowWidth)
    if (!isPercentage(value)) return cssLength(value)
    if (!contentWidth) return `calc(${value}${unit} - ${less}px)`
    return `${(contentWidth * Number(value)) / 100 - less}px`
  }
}

/** Shadow and corners, which a node's picture and placeholder share. */
export function shadowAndCorners(params?: Params | null): Style {
  const given = (value: unknown) => (typeof value === 'string' && value ? value : 'initial')
  return {
    'box-shadow': given(params?.box_shadow),
    'border-radius': given(params?.border_radius),
  }
}

/** A node in a row that is swiped. */
export function rowNodeStyle(
  { type, params }: NodeRecord,
  extent: ReturnType<typeof sizeFunction>,
): Style {
  const space = Number(params?.right_space) || 0
  const size =
    type === 'product'
      ? { width: '210px', 'min-width': '180px', 'max-width': extent('width'), height: 'auto' }
      : { width: extent('width'), height: extent('height', space) }
  return { ...size, 'margin-right': `${space}px` }
}
