import { countFaults } from './bench/bad-days'
import { measureMerchantsPages } from './bench/beside-merchants'
import { measureRedrawing } from './bench/drawing'
import { measureLayoutShifts } from './bench/growing-pages'
import { measureModels } from './bench/models'
import type { Rows } from './bench/row'
import { measureSizes } from './bench/sizes'
import { measureWaitingTimes } from './bench/windows'
import './build-all'

/** The groups of measurements, by name. `npm run bench -- sizes models` runs two of them. */
const GROUPS: Record<string, () => Rows> = {
  sizes: measureSizes,
  models: measureModels,
  'bad-days': countFaults,
  drawing: measureRedrawing,
  windows: measureWaitingTimes,
  'growing-pages': measureLayoutShifts,
  'beside-merchants': measureMerchantsPages,
}

const chosenGroups = process.argv.slice(2)
const unknown = chosenGroups.filter(name => !(name in GROUPS))
if (unknown.length) {
  console.error(`There is no ${unknown.join(', ')}, only: ${Object.keys(GROUPS).join(', ')}`)
  process.exit(1)
}
for (const name of chosenGroups.length ? chosenGroups : Object.keys(GROUPS)) {
  const start = performance.now()
  for await (const { title, measured, limit } of GROUPS[name]!())
    console.log(`${measured.padStart(10)}  ${title}${limit ? ` (${limit})` : ''}`)
  console.log(`            ${name}: ${((performance.now() - start) / 1000).toFixed(0)} s\n`)
}
// The measured carts would keep the process running: they go on trying to send their changes.
process.exit()
