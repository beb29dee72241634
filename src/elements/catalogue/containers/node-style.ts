import type { ContainerRecord, NodeRecord } from '../../../client/records/container'
import {
  rowNodeStyle,
  type Style,
  shadowAndCorners,
  sizeFunction,
} from '../../../pieces/node-measures'

/** What nodes leave free beside and below them. */
const GAP = 8

/** How large a node is, by the width of the outermost container. */
export function nodeStyle(
  node: NodeRecord,
  { type }: Pick<ContainerRecord, 'type'>,
  windowWidth: number,
  mainWidth: number,
): Style {
  const extent = sizeFunction(node.params ?? {}, windowWidth, mainWidth)
  // A 0 leaves the node as large as what is in it.
  const sized = (length?: string) => (length === '0' ? undefined : length)
  const size =
    type === 'horizontal_list'
      ? rowNodeStyle(node, extent)
      : { width: sized(extent('width', GAP)), height: sized(extent('height', GAP, 'vw')) }
  return { ...shadowAndCorners(node.params), ...size }
}
