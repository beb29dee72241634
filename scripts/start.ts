import { spawn } from 'node:child_process'
import { once } from 'node:events'
import { existsSync, type FSWatcher, readdirSync, readFileSync, watch } from 'node:fs'
import { createServer } from 'node:net'
import path from 'node:path'
import { joinRepeatedCalls } from '../src/tools/join-repeated-calls'
import { addPaymentMethods, addShopperJune, JUNES_EMAIL } from '../stand-ins/known-shopper'
import { addPastOrders } from '../stand-ins/past-orders'
import { PORTS } from '../stand-ins/ports'
import { startServers } from '../stand-ins/servers'
import { SHOPPER_JUNE } from '../stand-ins/shoppers'

const WATCHED_FOLDERS = ['src', 'stand-ins/site']
// npm starts a shell, and the shell starts this process. If npm is killed, the shell and this process go on
// running. So this process regularly checks whether both are still there, and stops itself if not.
const shellProcessId = process.ppid
const npmProcessId = parentOfShell(shellProcessId)

// PORT sets the first of three ports, if the usual ones are taken.
const firstPort = Number(process.env.PORT ?? PORTS.site)
const ports = { site: firstPort, backend: firstPort + 1, widgets: firstPort + 2 }

for (const [name, port] of Object.entries(ports)) {
  if (await isFree(port)) continue
  console.error(
    `Port ${port} (${name}) is taken. Stop what uses it, or choose others: PORT=4000 npm start`,
  )
  process.exit(1)
}

await rebuild()
if (!existsSync('dist')) process.exit(1)

const servers = await startServers(ports, true)
const exampleShopper = addShopperJune(servers.backend)
addPastOrders(servers.backend, exampleShopper)
addPaymentMethods(exampleShopper)
console.log(`
  A merchant’s site             ${servers.site.origin}/
  The phone app                 ${servers.widgets.origin}/store_mobile/
    in a phone’s shell          ${servers.widgets.origin}/store_mobile/?native-shell=iOS
    of several stores           ${servers.widgets.origin}/store_mobile/#/?app-id=house
  What screens are made of      ${servers.widgets.origin}/gallery/
  A shopper with old orders     ${JUNES_EMAIL}, password “${SHOPPER_JUNE.password}”

  A change to the sources shows in the browser by itself; one to the backend from the next start.
  Ctrl-C stops everything.
`)

let rebuildTimer: NodeJS.Timeout | undefined
let lastBuild: Promise<unknown> = Promise.resolve()
let watchers: FSWatcher[] = []
watchFolders()

const stop = joinRepeatedCalls(async () => {
  await servers.close()
  process.exit(0)
})
for (const signal of ['SIGINT', 'SIGTERM'] as const) process.on(signal, () => stop())
if (process.env.npm_lifecycle_event)
  setInterval(() => {
    if (hasEnded(shellProcessId) || parentOfShell(shellProcessId) !== npmProcessId) stop()
  }, 1000)

/**
 * Starts a watcher for each folder of the sources. A single recursive watcher would miss changes on Linux,
 * after git or an editor has replaced a file.
 */
function watchFolders() {
  const former = watchers
  watchers = WATCHED_FOLDERS.flatMap(top => [top, ...foldersIn(top)]).flatMap(folder => {
    try {
      return watch(folder, rebuildSoon).on('error', rebuildSoon)
    } catch {
      return [] // The folder has been removed in the meantime.
    }
  })
  for (const watcher of former) watcher.close()
}

function foldersIn(folder: string) {
  return readdirSync(folder, { recursive: true, withFileTypes: true })
    .filter(entry => entry.isDirectory())
    .map(({ parentPath, name }) => path.join(parentPath, name))
}

function rebuildSoon() {
  clearTimeout(rebuildTimer)
  rebuildTimer = setTimeout(() => {
    // Folders that were added have no watcher yet.
    watchFolders()
    lastBuild = lastBuild.then(rebuild).then(reloadOpenPages)
  }, 100)
}

/**
 * Whether this process's parent has ended. On Windows `process.ppid` stays the same then. So signal 0, which
 * ends nothing, checks whether the parent still exists.
 */
function hasEnded(parent: number) {
  try {
    return process.ppid !== parent || !process.kill(parent, 0)
  } catch {
    return true
  }
}

/** Returns the id of a shell's parent, which changes if the parent is killed. Undefined without /proc. */
function parentOfShell(pid: number): string | undefined {
  try {
    const status = readFileSync(`/proc/${pid}/status`, 'utf8')
    return /^Name:\s+\w*sh$[\s\S]*^PPid:\s+(\d+)$/m.exec(status)?.[1]
  } catch {
    return undefined
  }
}

function reloadOpenPages(isBuilt: boolean) {
  if (!isBuilt) return
  servers.site.reloadPages()
  servers.widgets.reloadPages()
}

/**
 * Builds everything in a new process. A process loads each module only once. So this one wouldn't notice later
 * changes in the tables of pages and scripts (`src/pages/served.ts`).
 */
async function rebuild(): Promise<boolean> {
  const began = performance.now()
  const args = ['--import', 'tsx', 'scripts/build-all.ts']
  const [status] = await once(spawn(process.execPath, args, { stdio: 'inherit' }), 'exit')
  // If the build fails, the files of the last good build stay in `dist/`.
  if (status === 0) console.log(`Built in ${((performance.now() - began) / 1000).toFixed(1)} s`)
  return status === 0
}

function isFree(port: number) {
  return new Promise<boolean>(resolve => {
    const probe = createServer()
    probe.once('error', () => resolve(false))
    probe.listen(port, '127.0.0.1', () => probe.close(() => resolve(true)))
  })
}
