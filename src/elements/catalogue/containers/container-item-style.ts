import type { ContainerRecord, NodeRecord } from '../../../client/records/container'
import {
  createNodeSizeFunction,
  rowNodeStyle,
  type Style,
  shadowAndCorners,
} from '../../../pieces/node-measures'

/** In px: the space beside and below a picture, text or product in a container. */
const GAP_PX = 8

/**
 * The size, shadow and corners of an item in a container: a picture, a text or a product. `containerWidth` is
 * the inner width of that container.
 */
export function containerItemStyle(
  node: NodeRecord,
  { type }: Pick<ContainerRecord, 'type'>,
  windowWidth: number,
  containerWidth: number,
): Style {
  const sizeOf = createNodeSizeFunction(node.params ?? {}, windowWidth, containerWidth)
  // A length of 0 means that the item is as large as its content.
  const lengthUnlessZero = (length?: string) => (length === '0' ? undefined : length)
  const size =
    type === 'horizontal_list'
      ? rowNodeStyle(node, sizeOf)
      : {
          width: lengthUnlessZero(sizeOf('width', GAP_PX)),
          // Heights in percent refer to the container's width, not to its height. Until that width is known,
          // they refer to the window's width.
          height: lengthUnlessZero(sizeOf('height', GAP_PX, 'vw')),
        }
  return { ...shadowAndCorners(node.params), ...size }
}
