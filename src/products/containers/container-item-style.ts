import type { ContainerRecord, NodeRecord } from '../../client/records/container'
import {
  createNodeSizeFunction,
  rowNodeStyle,
  type Style,
  shadowAndCorners,
} from '../../pieces/node-measures'

/** Space beside and below an item in tiles and lists. */
const ITEM_GAP_PX = 8

/** The size, shadow and corners of a picture, product or text in a list that the store has arranged. */
export function containerItemStyle(
  node: NodeRecord,
  containerType: ContainerRecord['type'],
  windowWidth: number,
  contentWidth: number,
): Style {
  const getSize = createNodeSizeFunction(node.params, windowWidth, contentWidth)
  if (containerType === 'horizontal_list')
    return { ...shadowAndCorners(node.params), ...rowNodeStyle(node, getSize) }
  const gap = containerType === 'slider' ? 0 : ITEM_GAP_PX
  const height = node.type === 'product' ? 'auto' : getSize('height', gap, 'vw')
  return { ...shadowAndCorners(node.params), width: getSize('width', gap), height }
}
