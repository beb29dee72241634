/*
 * Bundles the functions of `redraw-page.ts` into one script, adds it to an empty page in Chromium,
 * and calls them there through the global `redrawBench`. Numbers come back from the page, and here
 * they become lines with a title and a limit. The measurements share one page, so each starts only
 * after the one before has ended.
 */
import path from 'node:path'
import { chromium } from 'playwright-core'
import { findOrInstallChromium } from '../browser'
import { bundleScript } from '../bundle-script'
import type { RedrawBench } from './redraw-page'
import { type BenchResultStream, formatRatio } from './result'

/** `redraw-page.ts` sets this global in the browser's page. */
declare const redrawBench: RedrawBench

/** Measures how long it takes to draw products, and to draw them again after a change. */
export async function* measureRedrawing(): BenchResultStream {
  const browser = await chromium.launch({ executablePath: findOrInstallChromium() })
  const page = await browser.newPage()
  await page.addScriptTag({
    content: await bundleScript(path.resolve('scripts/bench/redraw-page.ts')),
  })
  // Playwright sends this callback to the page as source text. It can use the page's global, but
  // no variable of this module.
  const tiles = await page.evaluate(() => redrawBench.measureTileRedraw())
  yield {
    title: `500 tiles redrawn (${tiles.withRedrawMs.toFixed(1)} ms), as a ratio to Preact alone`,
    measured: formatRatio(tiles.withRedrawMs / tiles.withPreactMs),
    limit: 'close to 1',
  }
  const list = await page.evaluate(() => redrawBench.measureListDrawing())
  yield {
    title: `a search with 36 products redrawn (${list.withRedrawMs.toFixed(1)} ms), likewise`,
    measured: formatRatio(list.withRedrawMs / list.withPreactMs),
    limit: 'at most 1.2',
  }
  const elements = await page.evaluate(() => redrawBench.measureTileSpeed())
  yield {
    title: `100 tiles drawn as elements (${elements.ms.toFixed(1)} ms), likewise`,
    measured: formatRatio(elements.first),
    limit: 'at most 1.5',
  }
  // Needs no new measurement: `measureTileSpeed` returned both ratios, `first` and `changed`, in
  // one call.
  yield {
    title: 'the same with another bottle in the cart',
    measured: formatRatio(elements.changed),
    limit: 'at most 1.5',
  }
  const key = await page.evaluate(() => redrawBench.measureKeyBesideHiddenLists())
  yield {
    title: `a key typed beside hidden lists with 500 tiles (${key.ms.toFixed(1)} ms), as a ratio to the same without them`,
    measured: formatRatio(key.ratio),
    limit: 'close to 1',
  }
  await browser.close()
}
