/*
 * Writes a small tree of sources to a temporary folder and checks which modules findCommonModules
 * finds for several pages together.
 */
import { mkdir, mkdtemp, writeFile } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import path from 'node:path'
import { expect, test } from 'vitest'
import { findCommonModules } from './common-modules'

test('finds the modules that all scripts need to start', async () => {
  const source = await mkdtemp(path.join(tmpdir(), 'shared-'))
  await mkdir(path.join(source, 'pages'))
  const files = {
    'pages/cart.ts': "import '../popup'\nconst pay = () => import('../pay')",
    'pages/shop.ts': "import { tile } from '../tile'\nimport '../pay'",
    'pages/club.ts': "import type { Tile } from '../tile'\nimport { popup } from '../popup'",
    'tile.tsx': "import { popup } from './popup'",
    'popup.tsx': "import { layers } from './layers'",
    'layers.ts': '',
    'pay.ts': '',
  }
  for (const [name, code] of Object.entries(files)) await writeFile(path.join(source, name), code)
  // Sorted, because the set follows the first page's imports: cart gives popup before layers.
  const shared = async (...pages: string[]) =>
    [
      ...(await findCommonModules(
        source,
        pages.map(page => `pages/${page}`),
      )),
    ].sort()
  // Cart reaches pay only through `import()`, so pay is not common, although shop imports it at
  // once. Shop reaches popup through tile.
  expect(await shared('cart', 'shop')).toEqual(['layers', 'popup'])
  expect(await shared('cart', 'shop', 'club')).toEqual(['layers', 'popup'])
})
