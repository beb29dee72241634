import { PAGES, type ServedPage } from '../src/pages/served'

interface BuildInfo {
  /** The folder with the scripts and sheets of this build. */
  folder: string
  /** The phone app's content security policy. */
  contentPolicy: string
  backendUrl: string
  /** The address of the fraud-screening service's script, if the build has one. */
  fraudScreeningScript?: string
}

/**
 * Creates the HTML of a page. It contains the code of the page loader, so that this script runs at once. The
 * loader reads from its own `<script>` element which other scripts the page needs. All of them, and the style
 * sheets, come from the folder of the same build.
 */
export function createPageDocument(
  page: ServedPage,
  files: ReadonlyMap<string, string | Uint8Array>,
  { folder, contentPolicy, backendUrl, fraudScreeningScript }: BuildInfo,
) {
  const toBuildPath = (name: string) => `${folder}/${name}`
  const spinner = page.hasSpinner ? SPINNER : ''
  if (page.isInline) {
    const scripts = [...page.headScripts, ...(page.bodyScripts ?? [])].map(
      name => `${toBuildPath(name)}.js`,
    )
    const sheets = (page.sheets ?? []).map(name => `${toBuildPath(name)}.css`)
    return `<div id="${page.bodyId}" class="pm-view" data-scripts="${scripts.join(' ')}" data-sheets="${sheets.join(' ')}">${spinner}</div>`
  }
  const titleFont = page.sheets && `<style>${files.get('styles/title_face.css')}</style>\n`
  // Starts requests that would otherwise wait for a script, which takes long on a slow connection.
  const earlyRequests = [
    page.preconnectsToBackend && `<link rel="preconnect" href="${backendUrl}">\n`,
    page.preloadedFiles &&
      `<script>${SITE_FILE_PRELOAD_SCRIPT}${createFilePreloadScript(page.preloadedFiles.map(toBuildPath))}</script>\n`,
    needsScriptPreload(page) &&
      `<script>${createCacheWarmingScript(toBuildPath(`${page.bodyScripts?.at(-1)}.js`))}</script>\n`,
  ].filter(Boolean)
  // The phone app's scripts load at the same time, and run one after another. Pages in frames need no
  // preloads: they get their scripts from another frame of the merchant's page, the SDK frame.
  const preloads = (page.isApp ? (page.bodyScripts ?? []) : []).map(
    name => `<link rel="preload" as="script" href="/${toBuildPath(name)}.js">\n`,
  )
  const head = page.headScripts.map(name =>
    page.hasInlineHead
      ? `<script>${files.get(`${name}.js`)}</script>\n`
      : `<script src="/${toBuildPath(name)}.js" onerror="${RELOAD_SCRIPT}"></script>\n`,
  )
  const pageLoader = page.bodyScripts?.length && files.get('scripts/page-loader.js')
  const fraudScreening =
    page.screensForFraud && fraudScreeningScript
      ? `<script>${createDelayedScript(fraudScreeningScript)}</script>\n`
      : ''
  return `<!doctype html>
<html lang="en">
<head>
<meta charset="utf-8">
${page.isApp ? `<meta http-equiv="Content-Security-Policy" content="${contentPolicy}">\n` : ''}<meta name="viewport" content="width=device-width, initial-scale=1${page.isApp ? ', viewport-fit=cover' : ''}">
<link rel="icon" href="data:,">
<title>${page.title ?? ''}</title>
${earlyRequests.join('')}${titleFont ?? ''}${(page.sheets ?? []).map(name => `<link rel="stylesheet" href="/${toBuildPath(name)}.css">\n`).join('')}${preloads.join('')}${head.join('')}</head>
<body class="pm-view"${page.bodyId ? ` id="${page.bodyId}"` : ''}>
${spinner}${pageLoader ? `<script data-scripts="${page.bodyScripts?.map(toBuildPath).join(' ')}">${pageLoader}</script>\n` : ''}${fraudScreening}</body>
</html>
`
}

const SPINNER = '<div id="pm-loader" role="status" aria-label="Loading"></div>\n'
/**
 * Script: loads the small file which says that the merchant's site may show our pages. The SDK frame, which
 * all other frames wait for, reads this file as soon as its own script runs (`src/bridge/embedding.ts`), and
 * then finds it in the browser's cache.
 */
const SITE_FILE_PRELOAD_SCRIPT =
  "try { fetch('/sites/' + encodeURIComponent(new URL(location.ancestorOrigins?.[0] || document.referrer).hostname) + '.txt').catch(() => {}) } catch {}\n"

/**
 * Creates a script that loads the files which the page's other frames need first. The SDK frame passes the
 * texts of these files on to them (`src/bridge/sdk-frame/shared-cache.ts`). The priority is low, because the
 * SDK frame's requests to the backend are more urgent.
 */
function createFilePreloadScript(paths: readonly string[]) {
  return `pellmoraPreloadedFiles = Object.fromEntries(${JSON.stringify(paths)}.map(path => [path, fetch('/' + path, { priority: 'low' }).then(answer => answer.ok ? answer.text() : undefined).catch(() => undefined)]))`
}

/** Whether a page in a frame loads its own script early. The SDK frame already does that for some pages. */
function needsScriptPreload({ isApp, bodyScripts = [] }: ServedPage) {
  const isPreloaded = PAGES.some(({ preloadedFiles }) =>
    preloadedFiles?.includes(`${bodyScripts.at(-1)}.js`),
  )
  return bodyScripts.length > 0 && !isApp && !isPreloaded
}

/**
 * Creates a script that loads another script into the browser's cache while the page's style sheet loads. The
 * page loader runs only after the style sheet, and asks the SDK frame for the script. The SDK frame then
 * finds it in the cache.
 */
function createCacheWarmingScript(path: string) {
  return `fetch('/${path}').then(answer => answer.text()).catch(() => {})`
}

/** Creates code that adds another company's script a second later, so that it doesn't slow down our page. */
function createDelayedScript(src: string) {
  return `setTimeout(() => document.head.append(Object.assign(document.createElement('script'), { src: ${JSON.stringify(src)} })), 1000)`
}

/** Reloads a page if one of its first scripts fails to load. Otherwise the page would stay empty. */
const RELOAD_SCRIPT = 'setTimeout(() => location.reload(), 3000)'
