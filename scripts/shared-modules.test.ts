/*
 * Writes a small source tree to a temporary folder and checks which modules count as shared by its
 * two pages.
 */
import { mkdir, mkdtemp, writeFile } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import path from 'node:path'
import { expect, test } from 'vitest'
import { sharedModules } from './shared-modules'

test('what two scripts need is shared with all that it needs, and types are needed by nobody', async () => {
  const source = await mkdtemp(path.join(tmpdir(), 'shared-'))
  await mkdir(path.join(source, 'pages'))
  // `cart` reaches `popup` directly, `shop` through `tile`, and `popup` brings `layers`. `cart`
  // takes only a type from `tile`, which leaves `shop` as its one user.
  const files = {
    'pages/cart.ts': "import '../popup'\nimport type { Tile } from '../tile'",
    'pages/shop.ts': "import { tile } from '../tile'",
    'tile.tsx': "import { popup } from './popup'",
    'popup.tsx': "import { layers } from './layers'",
    'layers.ts': '',
  }
  for (const [name, code] of Object.entries(files)) await writeFile(path.join(source, name), code)
  const shared = await sharedModules(source, ['pages/cart', 'pages/shop'])
  expect([...shared].sort()).toEqual(['layers', 'popup'])
})
