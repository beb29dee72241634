import { existsSync, watch } from 'node:fs'
import { createServer } from 'node:net'
import { PORTS } from '../stand-ins/ports'
import { standInSettings } from '../stand-ins/settings'
import { openWorld } from '../stand-ins/world'
import { build } from './build'
import { buildSite } from './build-site'

const WATCHED = ['src', 'stand-ins/site']

// PORT moves all three, for a machine where the usual ones are taken.
const first = Number(process.env.PORT ?? PORTS.site)
const ports = { site: first, backend: first + 1, widgets: first + 2 }

for (const [name, port] of Object.entries(ports)) {
  if (await isFree(port)) continue
  console.error(
    `Port ${port} (${name}) is taken. Stop what uses it, or choose others: PORT=4000 npm start`,
  )
  process.exit(1)
}

await rebuild()
if (!existsSync('dist')) process.exit(1)

const world = await openWorld(ports)
console.log(`
  The merchant’s site   ${world.site.origin}
  The widget host       ${world.widgets.origin}
  The backend           ${world.backend.origin}

  Sources are watched; Ctrl-C stops everything.
`)

let timer: NodeJS.Timeout | undefined
let building = Promise.resolve()
for (const folder of WATCHED)
  watch(folder, { recursive: true }, () => {
    clearTimeout(timer)
    timer = setTimeout(() => {
      building = building.then(rebuild)
    }, 100)
  })

for (const signal of ['SIGINT', 'SIGTERM'] as const)
  process.on(signal, async () => {
    await world.close()
    process.exit(0)
  })

async function rebuild() {
  const began = performance.now()
  try {
    await build({ settings: standInSettings })
    await buildSite()
    console.log(`Built in ${((performance.now() - began) / 1000).toFixed(1)} s`)
  } catch (error) {
    // The last good build stays served; the next change tries again.
    console.error(error instanceof Error ? error.message : error)
  }
}

function isFree(port: number) {
  return new Promise<boolean>(resolve => {
    const probe = createServer()
    probe.once('error', () => resolve(false))
    probe.listen(port, '127.0.0.1', () => probe.close(() => resolve(true)))
  })
}
