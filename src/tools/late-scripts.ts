import { buildId } from './build-id'
import { trustedScriptUrl } from './trusted-script-url'

/*
 * Loads code that a page doesn't need at its start. Each module that is imported only with `import()` becomes a
 * separate script, a "late script". The build replaces the import by a call of `load` with the script's name.
 * The first such call loads the script, and each call returns what the script exports.
 */

/** What each late script has exported, by its file name. */
interface LateScripts extends Record<string, unknown> {
  /** Returns what a file exports, and loads the file first if needed. */
  load?(file: string): Promise<unknown>
  /** For each file that needs others: these files in the order in which they must run, and then itself. */
  needs?: Record<string, string[]>
}

declare global {
  /**
   * What our scripts in one window share: modules by their paths, like "view/redraw", and for each build a
   * record of its late scripts. A merchant's page can have scripts of two builds.
   */
  var pellmoraModules: Record<string, unknown> | undefined
}

/** The URL of this script. Undefined for a module, and empty for inline code. */
export const { src: ownScriptUrl } = (globalThis.document?.currentScript ??
  {}) as Partial<HTMLScriptElement>
// On a merchant's page, late scripts load from the widget host: the site may have copied this script, or joined
// it with others. On our own pages, `hostName` is empty, and this script comes from the host of the page.
const urlInBuild = (path: string) => {
  const { hostName } =
    (globalThis as { pellmoraWidget?: { hostName?: string } }).pellmoraWidget ?? {}
  return new URL(`/builds/${buildId}/${path}`, hostName || ownScriptUrl || location.href).href
}
const scriptUrl = (file: string) => urlInBuild(`scripts/${file}`)
/** After this time in ms a script counts as failed, and the shopper can try again. */
const LOAD_TIMEOUT_MS = 20_000
/** The pause in ms before a style sheet that has failed loads again. */
const SHEET_RETRY_MS = 3_000
const pendingFiles = new Map<string, Promise<void>>()
const failedPreloads = new Set<string>()
/** The style sheets that are loading or have loaded. */
const requestedSheets = new Map<string, Promise<void>>()

globalThis.pellmoraModules ??= {}
globalThis.pellmoraModules[buildId] ??= {}
const lateScripts = globalThis.pellmoraModules[buildId] as LateScripts
lateScripts.load ??= async file => {
  const missing = (lateScripts.needs?.[file] ?? [file]).filter(needed => !lateScripts[needed])
  // All files load at the same time, but run one after the other.
  for (const needed of missing.slice(1)) preload(needed)
  for (const needed of missing) await (lateScripts[needed] ?? runOrRetry(needed))
  return lateScripts[file]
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
  const src = trustedScriptUrl(scriptUrl(file))
  const script = Object.assign(document.createElement('script'), { src })
  let timer: ReturnType<typeof setTimeout> | undefined
  const done = new Promise<void>((resolve, reject) => {
    // Screens show an error's message to the shopper. If the message is empty, they ask the shopper instead to
    // check their connection.
    const fail = () => reject(new Error('', { cause: `${script.src} did not come.` }))
    script.onload = () => resolve()
    script.onerror = fail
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

/** Waits for an `import()`, and for the style sheet that only the imported code needs. */
export async function withStyleSheet<Part>(part: Promise<Part>, sheet: string): Promise<Part> {
  const [loaded] = await Promise.all([part, loadSheet(sheet)])
  return loaded
}

/**
 * Loads a style sheet of the same build. If that fails, for example because of the site's content
 * policy, or takes too long, the screen shows without it. A weak connection may be better soon, so the sheet
 * then loads once more.
 */
function loadSheet(name: string, isRetry = false): Promise<void> {
  const known = requestedSheets.get(name)
  if (known) return known
  const link = Object.assign(document.createElement('link'), { rel: 'stylesheet' })
  const done = new Promise<void>(resolve => {
    setTimeout(resolve, LOAD_TIMEOUT_MS)
    link.onload = () => resolve()
    link.onerror = () => {
      requestedSheets.delete(name)
      resolve()
      if (!isRetry) setTimeout(() => loadSheet(name, true), SHEET_RETRY_MS)
    }
  })
  link.href = urlInBuild(`${name}.css`)
  requestedSheets.set(name, done)
  document.head.append(link)
  return done
}
