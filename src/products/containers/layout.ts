import type { ContainerRecord, NodeRecord } from '../../client/records/container'
import {
  chosen,
  extents,
  frameStyle,
  inRow,
  isShare,
  lengthOf,
  type Params,
  type Style,
} from '../../pieces/node-measures'

/** What tiles and lists keep free beside and below a node. */
const GAP = 8

/** How a container stands among its siblings: their container says how they flow. */
export function containerStyle(
  params: Params,
  within: ContainerRecord['type'],
  windowWidth: number,
): Style {
  const extent = (key: 'width' | 'height', unit: string) => {
    const value = chosen(params, key, windowWidth)
    return isShare(value) ? `${value}${unit}` : lengthOf(value)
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

/** How large a node is. */
export function nodeStyle(
  node: NodeRecord,
  within: ContainerRecord['type'],
  windowWidth: number,
  contentWidth: number,
): Style {
  const extent = extents(node.params, windowWidth, contentWidth)
  if (within === 'horizontal_list') return { ...frameStyle(node.params), ...inRow(node, extent) }
  const gap = within === 'slider' ? 0 : GAP
  const height = node.type === 'product' ? 'auto' : extent('height', gap, 'vw')
  return { ...frameStyle(node.params), width: extent('width', gap), height }
}
