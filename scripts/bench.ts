/*
 * Runs the groups of measurements named on the command line, or all groups in the order of the
 * table, and prints each result as soon as its generator yields it. Importing `./build-all` runs a
 * whole build, which finishes before the first statement below starts, so the groups find `dist/`
 * and `dist-site/` ready.
 */
import { measureFaultsOnBadDays } from './bench/bad-days'
import { measureMerchantsPages } from './bench/beside-merchants'
import { measureRedrawing } from './bench/drawing'
import { measureLayoutShifts } from './bench/growing-pages'
import { measureCartAndEncoding } from './bench/models'
import type { BenchResultStream } from './bench/result'
import { measureSizes } from './bench/sizes'
import { measureInBrowser } from './bench/windows'
import './build-all'

/** The measurements of `npm run bench`. `npm run bench -- sizes models` runs only these two. */
const MEASUREMENTS: Record<string, () => BenchResultStream> = {
  sizes: measureSizes,
  models: measureCartAndEncoding,
  'bad-days': measureFaultsOnBadDays,
  drawing: measureRedrawing,
  windows: measureInBrowser,
  'growing-pages': measureLayoutShifts,
  'beside-merchants': measureMerchantsPages,
}

const chosenNames = process.argv.slice(2)
const unknownNames = chosenNames.filter(name => !(name in MEASUREMENTS))
if (unknownNames.length) {
  console.error(
    `There is no ${unknownNames.join(', ')}, only: ${Object.keys(MEASUREMENTS).join(', ')}`,
  )
  process.exit(1)
}
for (const name of chosenNames.length ? chosenNames : Object.keys(MEASUREMENTS)) {
  const start = performance.now()
  // A generator does nothing until this loop asks for its first result, so the time printed below
  // covers the whole group, with the start of its servers and browser.
  for await (const { title, measured, limit } of MEASUREMENTS[name]!())
    console.log(`${measured.padStart(10)}  ${title}${limit ? ` (${limit})` : ''}`)
  console.log(`            ${name}: ${((performance.now() - start) / 1000).toFixed(0)} s\n`)
}
// The measured carts go on sending their changes, which would keep this process running.
process.exit()
