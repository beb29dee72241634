import { buildName } from './build-name'

/** What the parts of our scripts have for each other, by their files. */
interface Parts extends Record<string, unknown> {
  /** Brings a part that is used for the first time. */
  bring?(file: string): Promise<unknown>
  /** The files that some parts consist of, where several have one in common. */
  needs?: Record<string, string[]>
}

declare global {
  /** What our scripts in a window share: modules by their paths, parts by the name of their build. */
  var pellmoraModules: Record<string, unknown> | undefined
}

// A merchant's page has our scripts from elsewhere; a frame that was given their texts is at home.
const { src } = (globalThis.document?.currentScript ?? {}) as Partial<HTMLScriptElement>
const own = (path: string) => new URL(`/builds/${buildName}/${path}`, src || location.href).href
const addressOf = (file: string) => own(`scripts/${file}`)
/** So long a shopper waits before she may try again, in ms. */
const LONGEST = 20_000
const coming = new Map<string, Promise<void>>()
/** What was announced and did not come. */
const lost = new Set<string>()
const sheets = new Map<string, Promise<void>>()

globalThis.pellmoraModules ??= {}
globalThis.pellmoraModules[buildName] ??= {}
const parts = globalThis.pellmoraModules[buildName] as Parts
// The build leads each `import()` here.
parts.bring ??= async file => {
  const missing = (parts.needs?.[file] ?? [file]).filter(needed => !parts[needed])
  // They come side by side, and run one after the other.
  for (const needed of missing.slice(1)) announce(needed)
  for (const needed of missing) await (parts[needed] ?? runAnnounced(needed))
  return parts[file]
}

function announce(file: string) {
  const link = document.createElement('link')
  link.onerror = () => lost.add(file)
  document.head.append(Object.assign(link, { rel: 'preload', as: 'script', href: addressOf(file) }))
}

/** A browser may keep what became of an announcement, and fail the script with it long after. */
async function runAnnounced(file: string) {
  try {
    await run(file)
  } catch (failure) {
    if (!lost.delete(file) && !coming.has(file)) throw failure
    await run(file)
  }
}

/** One that fails is asked for anew the next time. */
function run(file: string) {
  const underWay = coming.get(file)
  if (underWay) return underWay
  const script = Object.assign(document.createElement('script'), { src: addressOf(file) })
  let timer: ReturnType<typeof setTimeout> | undefined
  const done = new Promise<void>((resolve, reject) => {
    // Without a message: it is for the shopper, who is told of her connection then.
    const fail = () => reject(new Error('', { cause: `${script.src} did not come.` }))
    script.onload = () => resolve()
    script.onerror = async () => {
      // Whoever taps while it is looked for another build gets a try of her own.
      coming.delete(file)
      if (await isOutdated()) location.reload()
      else fail()
    }
    timer = setTimeout(fail, LONGEST)
  }).finally(() => {
    clearTimeout(timer)
    if (coming.get(file) === done) coming.delete(file)
    script.remove()
  })
  coming.set(file, done)
  document.head.append(script)
  return done
}

/** A part, once the look that only it has is there, too. */
export async function withStyleSheet<Part>(part: Promise<Part>, sheet: string): Promise<Part> {
  const [arrived] = await Promise.all([part, bringSheet(sheet)])
  return arrived
}

/** From the same build. A site's own policy may keep it away: then the part's words have to do. */
function bringSheet(name: string): Promise<void> {
  const known = sheets.get(name)
  if (known) return known
  const link = Object.assign(document.createElement('link'), { rel: 'stylesheet' })
  const done = new Promise<void>(resolve => {
    link.onload = () => resolve()
    link.onerror = () => {
      sheets.delete(name)
      resolve()
    }
  })
  link.href = own(`${name}.css`)
  sheets.set(name, done)
  document.head.append(link)
  return done
}

/** Pages stay open for weeks, and hosts keep the scripts of earlier builds for days. */
async function isOutdated() {
  if (new URL(addressOf('')).origin !== location.origin) return false
  const page = await fetch(location.href, { cache: 'reload' }).catch(() => undefined)
  return Boolean(page?.ok && !(await page.text()).includes(buildName))
}
