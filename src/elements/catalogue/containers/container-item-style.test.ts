/*
 * Runs `containerItemStyle` on a table of item settings, contexts and expected styles. `getStyle`
 * fills in what a row leaves out: a picture in a vertical list, in a container of 1000 px and a
 * window of 1200 px.
 */
import { expect, test } from 'vitest'
import type { NodeRecord } from '../../../client/records/container'
import { containerItemStyle } from './container-item-style'

const getStyle = (
  params: NodeRecord['params'],
  { windowWidth = 1200, containerWidth = 1000, type = 'image', list = 'vertical_list' } = {},
) => {
  const node = { type, params } as NodeRecord
  return containerItemStyle(node, { type: list as 'tiles' }, windowWidth, containerWidth)
}
const inRow = { list: 'horizontal_list' }

// Half of 1000 px less the gap of 8 gives 492, and a height of 30 gives 300 - 8 = 292.
// `desktop_width` counts from a window of 481 px, where 25 gives 250 - 8 = 242, but a value of 0
// is ignored.
test.each([
  [{ width: 50, height: 30 }, {}, { width: '492px', height: '292px' }],
  [
    { width: '50', height: 30 },
    { containerWidth: 0 },
    { width: 'calc(50% - 8px)', height: 'calc(30vw - 8px)' },
  ],
  [
    { width: 50, height: 40, right_space: 10 },
    inRow,
    { width: '500px', height: '390px', 'margin-right': '10px' },
  ],
  [
    { width: 50 },
    { ...inRow, type: 'product' },
    { width: '210px', 'min-width': '180px', 'max-width': '500px', height: 'auto' },
  ],
  [{ width: 50, desktop_width: 25 }, { windowWidth: 480 }, { width: '492px' }],
  [{ width: 50, desktop_width: 25 }, { windowWidth: 481 }, { width: '242px' }],
  [{ width: 50, desktop_width: 0 }, {}, { width: '492px' }],
  [{ width: '50px', height: '-5' }, {}, { width: '50px', height: '-5' }],
  [{ width: 50, height: 0 }, {}, { width: '492px', height: undefined }],
  [{}, {}, { width: undefined, height: undefined, 'box-shadow': 'initial' }],
])(
  'the settings %j of a container’s item, shown in %j, become the style %j',
  (params, context, expected) => {
    // Compares only the properties that a row names; the style may have others.
    expect(getStyle(params, context)).toMatchObject(expected)
  },
)
