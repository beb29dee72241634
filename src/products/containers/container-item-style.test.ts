/*
 * Checks the sizes that `containerItemStyle` gives an item, with a table of cases that share one
 * test body. A row holds the item, the type of its container, the widths of the window and of the
 * container, and the expected style.
 */
import { expect, test } from 'vitest'
import type { ContainerRecord, NodeRecord } from '../../client/records/container'
import { containerItemStyle } from './container-item-style'

type ContainerType = ContainerRecord['type']
const createItem = (params: object, type = 'image') => ({ type, params }) as NodeRecord

// In tiles, 50% of 400 px less the gap of 8 px is 192 px. The slider has no gap. From 481 px on,
// its `desktop_width` replaces `width`, unless it is 0.
test.each<[NodeRecord, ContainerType, number, number, object]>([
  [createItem({ width: 50 }), 'tiles', 1200, 400, { width: '192px', 'box-shadow': 'initial' }],
  [createItem({ width: 50 }), 'tiles', 1200, 0, { width: 'calc(50% - 8px)' }],
  [createItem({ width: 40, desktop_width: 20 }), 'slider', 480, 500, { width: '200px' }],
  [createItem({ width: 40, desktop_width: 20 }), 'slider', 481, 500, { width: '100px' }],
  [createItem({ width: 40, desktop_width: 0 }), 'slider', 481, 500, { width: '200px' }],
  [createItem({ width: 50, height: 0 }), 'tiles', 1200, 400, { height: '0' }],
  [
    createItem({ width: 'auto', height: null }),
    'tiles',
    1200,
    400,
    { width: 'auto', height: undefined },
  ],
  [
    createItem({ width: 50, height: 30, right_space: 10 }),
    'horizontal_list',
    1200,
    1000,
    { width: '500px', height: '290px', 'margin-right': '10px' },
  ],
  [
    createItem({ width: 40 }, 'product'),
    'horizontal_list',
    1200,
    300,
    { width: '210px', 'min-width': '180px', 'max-width': '120px', height: 'auto' },
  ],
])(
  'the style of %j in a container “%s”, with a window of %d px and a container of %d px',
  (given, type, windowWidth, containerWidth, style) => {
    // Compares only the properties that a row lists.
    expect(containerItemStyle(given, type, windowWidth, containerWidth)).toMatchObject(style)
  },
)
