/*
 * Reads the built files in `dist/`, compresses them with gzip and yields their sizes beside the
 * limits: first single files, then the make-up of the scripts with a build comment, then what each
 * listed page loads first, and last the merchant's page. Sizes stay in bytes until `createResult`
 * turns them into kB, while limits are in kB from the start. Nothing here writes `dist/`, so a
 * build has to come before.
 */
import { readdir, readFile } from 'node:fs/promises'
import path from 'node:path'
import { gzipSync } from 'node:zlib'
import { PAGES, SCRIPTS, type ServedScript, SHEETS } from '../../src/pages/served'
import { runBundler } from '../bundle-script'
import { SharedModules } from '../shared-modules'
import type { BenchResult, BenchResultStream } from './result'

/** The size limits of served files, in compressed kB. */
const FILE_SIZE_LIMITS: Record<string, number> = {
  'scripts/libraries.js': 30,
  'scripts/widget_elements.js': 48,
  'scripts/widget_elements-checkout.js': 35,
  // Loads when the shopper first uses the cart.
  'scripts/cart-order-screens.js': 30,
  'scripts/orvix.js': 12,
  'scripts/page-start.js': 22,
  'scripts/pellmora-widget-header.js': 30,
  'pellmora-widget.js': 15,
}
/** How much a page may load in total before it can show something, in compressed kB. */
const PAGE_SIZE_LIMITS = [
  { name: 'age_verification', title: 'the age check’s', limit: 60 },
  { name: 'customer_profile', title: 'the account’s', limit: 95 },
  { name: 'chat', title: 'the chat’s', limit: 100 },
  { name: 'gift_cards', title: 'the gift cards’', limit: 100 },
  { name: 'wine_club', title: 'the wine clubs’', limit: 80 },
  { name: 'order_history', title: 'the past orders’', limit: 110 },
  { name: 'notifications', title: 'the notifications’', limit: 100 },
  { name: 'store_info', title: 'a store’s own', limit: 80 },
  { name: 'multi_store_picker', title: 'the store pickers’', limit: 80 },
  { name: 'store_locator', title: 'the store locator’s', limit: 110 },
  { name: 'store_front', title: 'the store front’s', limit: 125 },
  { name: 'events', title: 'the events’', limit: 110 },
  { name: 'widget_mobile', title: 'the cart’s', limit: 120 },
  { name: 'store_mobile', title: 'the phone app’s', limit: 150 },
]
/** What a merchant's own page loads to show the shop. The frames on this page load further files. */
const MERCHANTS_PAGE_FILES = [
  'pellmora-widget-bundle.js',
  'styles/widget_loader.css',
  'styles/animations.css',
  'styles/manifests/store_front/store_front.css',
  'styles/manifests/chat/chat.css',
  'styles/manifests/default/container.css',
  'styles/manifests/default/buy_button.css',
  'styles/manifests/age_check/age_check.css',
]
const SOURCE = path.resolve('src')

export async function* measureSizes(): BenchResultStream {
  const names = await readdir('dist', { recursive: true })
  // A file that is served under several names is measured only once.
  const otherNamesOfFiles = [...SCRIPTS, ...SHEETS].flatMap(({ otherNames = [] }) => otherNames)
  // The lookahead leaves out the copies under `builds/`. Names in `otherNames` have no file
  // ending, so it is cut off before the comparison: `scripts/a.js` is looked up as `scripts/a`.
  const files = names
    .filter(name => /^(?!builds).*\.(js|css)$/.test(name))
    .filter(name => !otherNamesOfFiles.includes(name.replace(/\.\w+$/, '')))
    .sort()
  // A file that is missing in the table of limits is still measured, and its line shows no limit.
  for (const name of files)
    yield createResult(name, await compressedSize(name), FILE_SIZE_LIMITS[name])
  // Only the scripts with our pages' screens, like the cart's, begin with a build comment.
  for (const script of SCRIPTS) if (script.hasBuildComment) yield await measureSourceFolders(script)
  // `measurePage` returns a promise, which `yield` in an async generator awaits before it hands
  // over the result.
  for (const page of PAGE_SIZE_LIMITS) yield measurePage(page)
  yield createResult(
    'what a merchant’s own page loads for the whole shop',
    await compressedSizeOfAll(MERCHANTS_PAGE_FILES),
    55,
  )
}

/** Measures how much each folder of `src/` adds to the size of a script. The largest part comes first. */
async function measureSourceFolders(script: ServedScript): Promise<BenchResult> {
  const lengths: Record<string, number> = {}
  const { name, entry } = script
  // The script is bundled once more only to learn the length of each module in it. `build.ts` uses
  // the same import replacer, so imports are treated here as in the build.
  const importReplacer = (await SharedModules.find(SOURCE)).createImportReplacer(SOURCE, script)
  const [{ modules }] = await runBundler(path.join(SOURCE, 'pages', entry), {
    plugins: [importReplacer],
  })
  for (const [id, { renderedLength }] of Object.entries(modules)) {
    // The first folder below `src/` names the group: `src/models/cart.ts` counts as `models`. A
    // module outside `src/`, or directly in it, has no such folder and counts as `packages`.
    const [, folder = 'packages'] = id.split(SOURCE + path.sep)[1]?.match(/^(.+?)[/\\]/) ?? []
    lengths[folder] = (lengths[folder] ?? 0) + renderedLength
  }
  const whole = Object.values(lengths).reduce((sum, length) => sum + length, 0)
  const size = await compressedSize(`${name}.js`)
  // The lengths are those of uncompressed modules, so they serve only as proportions of the
  // compressed file. With 300 for `models`, 100 for `view` and a file of 20,000 bytes, the title
  // lists `models 15.0, view 5.0`.
  const shares = Object.entries(lengths)
    .sort(([, a], [, b]) => b - a)
    .map(([folder, length]) => `${folder} ${formatKb((size * length) / whole)}`)
  return createResult(`${name}.js: ${shares.join(', ')}`, size)
}

async function measurePage({
  name,
  title,
  limit,
}: (typeof PAGE_SIZE_LIMITS)[number]): Promise<BenchResult> {
  const page = PAGES.find(page => page.name === name)!
  const scripts = [...page.headScripts, ...(page.bodyScripts ?? [])].map(name => `${name}.js`)
  const sheets = (page.sheets ?? []).map(name => `${name}.css`)
  // The page's HTML counts towards the size, but not towards the number of files in the title.
  const size = await compressedSizeOfAll([`${page.name}/index.html`, ...scripts, ...sheets])
  const files = scripts.length + sheets.length
  return createResult(`what ${title} page loads first, in ${files} scripts and styles`, size, limit)
}

/**
 * Files are compressed one by one and then added up, so text repeated across files saves nothing.
 * One missing file makes the whole call fail.
 */
async function compressedSizeOfAll(names: string[]) {
  const sizes = await Promise.all(names.map(compressedSize))
  return sizes.reduce((sum, size) => sum + size, 0)
}

async function compressedSize(name: string) {
  return gzipSync(await readFile(path.join('dist', name)), { level: 9 }).length
}

function createResult(what: string, size: number, limit?: number): BenchResult {
  const measured = `${formatKb(size)} kB`
  return { title: what, measured, limit: limit ? `at most ${limit} kB` : undefined }
}

/**
 * A kB is 1000 bytes here, so 47,830 bytes become `47.8`.
 */
function formatKb(size: number) {
  return (size / 1000).toFixed(1)
}
