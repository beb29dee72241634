import type { ContainerRecord, NodeParams, NodeRecord } from '../../../client/records/container'

type Style = Record<string, string | undefined>

/** From this window width on, a node's measures for the desktop count. */
const DESKTOP = 481
/** What nodes leave free beside and below them. */
const GAP = 8

/**
 * How large a node is. A plain number is a share of the main container's width, also for heights, so
 * that pictures keep their shape; while that width is not known, the browser works it out.
 */
export function nodeStyle(
  { type, params }: NodeRecord,
  container: Pick<ContainerRecord, 'type'>,
  windowWidth: number,
  mainWidth: number,
): Style {
  const extent = (name: 'width' | 'height', less: number, unit = '%') => {
    const onDesktop = windowWidth >= DESKTOP && params?.[`desktop_${name}`]
    const value = onDesktop || params?.[name]
    if (!/^\d+(\.\d+)?$/.test(String(value))) return value == null ? undefined : String(value)
    if (!mainWidth) return `calc(${value}${unit} - ${less}px)`
    return `${(mainWidth * Number(value)) / 100 - less}px`
  }
  const style = frameStyle(params)
  if (container.type !== 'horizontal_list')
    return { ...style, width: extent('width', GAP), height: extent('height', GAP, 'vw') }
  const space = params?.right_space || 0
  const width = extent('width', 0)
  const size =
    type === 'product'
      ? { width: '210px', 'min-width': '180px', 'max-width': width, height: 'auto' }
      : { width, height: extent('height', space) }
  return { ...style, ...size, 'margin-right': `${space}px` }
}

/** What the box and the picture in it have alike. */
export function frameStyle(params?: NodeParams): Style {
  return {
    'box-shadow': params?.box_shadow || 'initial',
    'border-radius': params?.border_radius || 'initial',
  }
}
