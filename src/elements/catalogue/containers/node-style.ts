import type { ContainerRecord, NodeRecord } from '../../../client/records/container'
import {
  createSizeFunction,
  rowNodeStyle,
  type Style,
  shadowAndCorners,
} from '../../../pieces/node-measures'

/** In px: the space beside and below a node. */
const GAP = 8

/**
 * A node's size, shadow and corners. `containerWidth` is the inner width of the container around the node.
 */
export function nodeStyle(
  node: NodeRecord,
  { type }: Pick<ContainerRecord, 'type'>,
  windowWidth: number,
  containerWidth: number,
): Style {
  const sizeOf = createSizeFunction(node.params ?? {}, windowWidth, containerWidth)
  // With 0, the node is as large as its content.
  const lengthUnlessZero = (length?: string) => (length === '0' ? undefined : length)
  const size =
    type === 'horizontal_list'
      ? rowNodeStyle(node, sizeOf)
      : {
          width: lengthUnlessZero(sizeOf('width', GAP)),
          // Until the container's width is known, a height in percent refers to the window's width.
          height: lengthUnlessZero(sizeOf('height', GAP, 'vw')),
        }
  return { ...shadowAndCorners(node.params), ...size }
}
