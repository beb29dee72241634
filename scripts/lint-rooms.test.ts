/*
 * Checks the import rules with pairs of file and path, which needn't exist on disk, and the search
 * for imports with a piece of code.
 */
import { expect, test } from 'vitest'
import { checkImport, findImports } from './lint-rooms'

// common/ comes before elements/ in the order, yet is refused, because the limit for elements/ is
// pieces/. For deployers/, widgets/ is the exception beyond models/.
test.each([
  ['bridge/loader.ts', '../client/orvix', true],
  ['client/orvix.ts', '../bridge/loader', false],
  ['client/records/store.ts', '../../view/redraw', false],
  ['elements/tile.tsx', '../view/redraw', true],
  ['elements/tile.tsx', '../pieces/toast', true],
  ['elements/tile.tsx', '../common/actions', false],
  ['elements/services/reviews.ts', '../../client/orvix', false],
  ['deployers/site.ts', '../widgets/cart', true],
  ['deployers/site.ts', '../view/redraw', false],
  ['pieces/toast.tsx', './popup', true],
  ['pieces/toast.tsx', '../helpers/popup', false],
])('%s importing %s is allowed: %s', (file, imported, allowed) => {
  expect(checkImport(file, imported) === undefined).toBe(allowed)
})

test('finds every form of import', () => {
  const code = `import a from './a'\nimport './b'\nexport { c } from "../c"\nawait import('../d')
import type { E } from '../e'\nimport f from 'package'`
  // 'package' is left out, because only paths that begin with a dot count.
  expect(findImports(code)).toEqual(['./a', './b', '../c', '../d', '../e'])
})
