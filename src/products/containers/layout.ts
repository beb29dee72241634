import type { ContainerRecord, NodeRecord } from '../../client/records/container'
import { extents, frameStyle, inRow, type Style } from '../../pieces/node-measures'

/** What tiles and lists keep free beside and below a node. */
const GAP = 8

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
