import type { ContainerRecord, NodeRecord } from '../../client/records/container'
import {
  rowNodeStyle,
  type Style,
  shadowAndCorners,
  sizeFunction,
} from '../../pieces/node-measures'

/** What tiles and lists keep free beside and below a node. */
const GAP = 8

/** How large a node is. */
export function nodeStyle(
  node: NodeRecord,
  within: ContainerRecord['type'],
  windowWidth: number,
  contentWidth: number,
): Style {
  const extent = sizeFunction(node.params, windowWidth, contentWidth)
  if (within === 'horizontal_list')
    return { ...shadowAndCorners(node.params), ...rowNodeStyle(node, extent) }
  const gap = within === 'slider' ? 0 : GAP
  const height = node.type === 'product' ? 'auto' : extent('height', gap, 'vw')
  return { ...shadowAndCorners(node.params), width: extent('width', gap), height }
}
