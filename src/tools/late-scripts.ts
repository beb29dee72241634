import { buildId } from './build-id'

/*
 * Loads code that a page doesn't need at its start. Each module that is imported with `import()` becomes a
 * separate script, a "late script". The build replaces the import by a call like `load('./payment-screen.js')`.
 * The first such call loads the script, and each call returns what the script exports.
 */

/** What late scripts export, by their file names. */
interface ScriptExports extends Record<string, unknown> {
  /** Returns what a file exports, and loads the file first if needed. */
  load?(file: string): Promise<unknown>
  /** The files that must run for a file, in this order. The file itself is the last. */
  needs?: Record<string, string[]>
}

declare global {
  /**
   * What our scripts in one window share: modules under their paths, like "view/redraw", and the exports of
   * late scripts under the id of their build. A merchant's page can have scripts of two builds.
   */
  var pellmoraModules: Record<string, unknown> | undefined
}

// Late scripts load from the host of this script. In a frame, this script has no URL, because another window
// has sent its code. The frame's own page is then on the right host.
const { src: ownScriptUrl } = (globalThis.document?.currentScript ??
  {}) as Partial<HTMLScriptElement>
const urlInBuild = (path: string) =>
  new URL(`/builds/${buildId}/${path}`, ownScriptUrl || location.href).href
const scriptUrl = (file: string) => urlInBuild(`scripts/${file}`)
/** After this time in ms the script counts as failed, and the shopper can try again. */
const LOAD_TIMEOUT_MS = 20_000
const pendingFiles = new Map<string, Promise<void>>()
const failedPreloads = new Set<string>()
/** The style sheets that are loading or have loaded. */
const requestedSheets = new Map<string, Promise<void>>()

globalThis.pellmoraModules ??= {}
globalThis.pellmoraModules[buildId] ??= {}
const exportsByFile = globalThis.pellmoraModules[buildId] as ScriptExports
exportsByFile.load ??= async file => {
  const missing = (exportsByFile.needs?.[file] ?? [file]).filter(needed => !exportsByFile[needed])
  // All files load at the same time, but run one after the other.
  for (const needed of missing.slice(1)) preload(needed)
  for (const needed of missing) await (exportsByFile[needed] ?? runOrRetry(needed))
  return exportsByFile[file]
}

function preload(file: string) {
  const link = document.createElement('link')
  link.onerror = () => failedPreloads.add(file)
  document.head.append(Object.assign(link, { rel: 'preload', as: 'script', href: scriptUrl(file) }))
}

/**
 * Runs a file. After a failed preload, browsers can report the file as failed even much later, when the
 * connection is back. So this function then tries a second time.
 */
async function runOrRetry(file: string) {
  try {
    await run(file)
  } catch (failure) {
    if (!failedPreloads.delete(file) && !pendingFiles.has(file)) throw failure
    await run(file)
  }
}

/** Loads and runs a file, unless it is loading already. After a failure it can be run again. */
function run(file: string) {
  const running = pendingFiles.get(file)
  if (running) return running
  const script = Object.assign(document.createElement('script'), { src: scriptUrl(file) })
  let timer: ReturnType<typeof setTimeout> | undefined
  const done = new Promise<void>((resolve, reject) => {
    // Screens show an error's message to the shopper. If the message is empty, they say instead that the
    // shopper's connection may be weak.
    const fail = () => reject(new Error('', { cause: `${script.src} did not come.` }))
    script.onload = () => resolve()
    script.onerror = async () => {
      // The next check takes a moment. If the shopper taps again meanwhile, the file must load anew.
      pendingFiles.delete(file)
      if (await isOutdated()) location.reload()
      else fail()
    }
    timer = setTimeout(fail, LOAD_TIMEOUT_MS)
  }).finally(() => {
    clearTimeout(timer)
    if (pendingFiles.get(file) === done) pendingFiles.delete(file)
    script.remove()
  })
  pendingFiles.set(file, done)
  document.head.append(script)
  return done
}

/** Waits for a late script, and for the style sheet that only this script needs. */
export async function withStyleSheet<Part>(part: Promise<Part>, sheet: string): Promise<Part> {
  const [loaded] = await Promise.all([part, loadSheet(sheet)])
  return loaded
}

/**
 * Loads a style sheet of the same build. If that fails, for example because of the site's content
 * policy, the screen shows without it.
 */
function loadSheet(name: string): Promise<void> {
  const known = requestedSheets.get(name)
  if (known) return known
  const link = Object.assign(document.createElement('link'), { rel: 'stylesheet' })
  const done = new Promise<void>(resolve => {
    link.onload = () => resolve()
    link.onerror = () => {
      requestedSheets.delete(name)
      resolve()
    }
  })
  link.href = urlInBuild(`${name}.css`)
  requestedSheets.set(name, done)
  document.head.append(link)
  return done
}

/**
 * Whether the host now serves a newer build. Pages stay open for weeks, but a host keeps the scripts of
 * earlier builds only for days.
 */
async function isOutdated() {
  if (new URL(scriptUrl('')).origin !== location.origin) return false
  const page = await fetch(location.href, { cache: 'reload' }).catch(() => undefined)
  return Boolean(page?.ok && !(await page.text()).includes(buildId))
}
