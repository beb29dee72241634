import { readdir, readFile } from 'node:fs/promises'
import path from 'node:path'
import { gzipSync } from 'node:zlib'
import { type Browser, chromium } from 'playwright-core'
import * as encode from '../src/client/encode.bench'
import * as cart from '../src/models/cart.bench'
import { standInSettings } from '../stand-ins/settings'
import { ensureBrowser } from './browser'
import { build, scriptText } from './build'
import { buildSite } from './build-site'

interface Row {
  what: string
  measured: string
  wanted?: string
}

const rows: Row[] = []

/** Most kB that a served file may weigh, compressed. */
const WANTED_KB: Record<string, number> = {
  'scripts/libraries.js': 50,
  'scripts/orvix.js': 12,
  'scripts/pellmora-widget-header.js': 30,
  'pellmora-widget.js': 15,
}

await build({ settings: standInSettings })
await buildSite()
await measureSizes('dist')
rows.push({ what: encode.name, measured: ratio(await encode.default()), wanted: 'at most 3' })
rows.push({ what: cart.name, measured: ratio(await cart.default()), wanted: 'at most 10' })

const browser = await chromium.launch({ executablePath: ensureBrowser() })
await measureRedraw(browser)
await browser.close()

const widths = [0, 1, 2].map(column =>
  Math.max(...rows.map(row => [row.what, row.measured, row.wanted ?? ''][column]!.length)),
)
for (const { what, measured, wanted = '' } of rows)
  console.log(`${what.padEnd(widths[0]!)}  ${measured.padStart(widths[1]!)}  ${wanted}`)

async function measureSizes(folder: string) {
  const files = (await readdir(folder, { recursive: true })).filter(name =>
    /\.(js|css)$/.test(name),
  )
  for (const name of files.sort()) {
    const size = gzipSync(await readFile(path.join(folder, name)), { level: 9 }).length
    const wanted = WANTED_KB[name]
    rows.push({
      what: name,
      measured: `${(size / 1000).toFixed(1)} kB`,
      wanted: wanted ? `at most ${wanted} kB` : undefined,
    })
  }
}

async function measureRedraw(browser: Browser) {
  const page = await browser.newPage()
  await page.addScriptTag({
    content: await scriptText(path.resolve('scripts/bench/redraw-page.ts')),
  })
  const { refreshed, plain } = await page.evaluate(() =>
    (
      globalThis as unknown as { timeRedraw(): Promise<Record<'refreshed' | 'plain', number>> }
    ).timeRedraw(),
  )
  rows.push({
    what: `500 tiles redrawn (${refreshed.toFixed(1)} ms), as a ratio to Preact alone`,
    measured: ratio(refreshed / plain),
    wanted: 'close to 1',
  })
}

function ratio(value: number) {
  return value.toFixed(2)
}
