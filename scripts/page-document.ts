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
 * Creates the HTML of a page. Its links begin with "/", so that they work whether or not the page's address
 * ends with a slash.
 */
export function createPageDocument(
  page: ServedPage,
  files: ReadonlyMap<string, string | Uint8Array>,
  { folder, contentPolicy, backendUrl, fraudScreeningScript }: BuildInfo,
) {
  const toBuildPath = (name: string) => `${folder}/${name}`
  const spinner = page.hasSpinner ? SPINNER : ''
  if (page.isWithoutFrame) {
    const scripts = [...page.headScripts, ...(page.bodyScripts ?? [])].map(
      name => `${toBuildPath(name)}.js`,
    )
    const sheets = (page.sheets ?? []).map(name => `${toBuildPath(name)}.css`)
    return `<div id="${page.bodyId}" class="pm-view" data-scripts="${scripts.join(' ')}" data-sheets="${sheets.join(' ')}">${spinner}</div>`
  }
  const titleFont = page.sheets && `<style>${files.get('styles/title_face.css')}</style>\n`
  // Requests that would otherwise start only when a script has loaded.
  const earlyRequests = [
    page.preconnectsToBackend && `<link rel="preconnect" href="${backendUrl}">\n`,
    page.preconnectsToBackend &&
      !page.isApp &&
      `<script>${createConnectionScript(backendUrl)}</script>\n`,
    page.preloadedFiles &&
      `<script>${EMBEDDING_PERMISSION_PRELOAD_SCRIPT}${createFilePreloadScript(page.preloadedFiles.map(toBuildPath))}
pellmoraLaterFiles = ${JSON.stringify(page.laterPreloadedFiles?.map(group => group.map(toBuildPath)) ?? [])}</script>\n`,
    page.bodyScripts?.length &&
      !page.isApp &&
      `<script>${createCacheWarmingScript(page.bodyScripts, toBuildPath)}</script>\n`,
  ].filter(Boolean)
  // These links let the phone app's scripts load at the same time. They still run one after another.
  const preloads = (page.isApp ? (page.bodyScripts ?? []) : []).map(
    name => `<link rel="preload" as="script" href="/${toBuildPath(name)}.js">\n`,
  )
  const head = page.headScripts.map(name =>
    page.hasInlineHeadScripts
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
 * A script that loads a small file early: the file says that the merchant's site may show our pages. When
 * `src/bridge/embedding.ts` reads the file a moment later, it is already in the browser's cache.
 */
const EMBEDDING_PERMISSION_PRELOAD_SCRIPT =
  "try { fetch('/sites/' + encodeURIComponent(new URL(location.ancestorOrigins?.[0] || document.referrer).hostname) + '.txt').catch(() => {}) } catch {}\n"

/**
 * Creates a script that connects a frame to the backend early, in browsers that block the cookies of frames.
 * There, our requests don't use the connection of `preconnect`, but only that of an earlier request with
 * `credentials: 'include'`. The script runs before we know whether the site around the frame may show our
 * pages. That does no harm, because the browser sends no cookies with this request.
 */
function createConnectionScript(backendUrl: string) {
  return `document.hasStorageAccess?.().then(hasAccess => hasAccess || fetch('${backendUrl}/api/v1/cookie_status/check.json', { mode: 'no-cors', credentials: 'include' })).catch(() => {})`
}

/**
 * Creates a script that loads files for all frames of a merchant's page, and keeps them in a global. The
 * priority of these requests is low, because requests to the backend are more urgent.
 */
function createFilePreloadScript(paths: readonly string[]) {
  return `pellmoraPreloadedFiles = Object.fromEntries(${JSON.stringify(paths)}.map(path => [path, fetch('/' + path, { priority: 'low' }).then(answer => answer.ok ? answer.text() : undefined).catch(() => undefined)]))`
}

/**
 * Creates a script that loads a page's scripts into the browser's cache while its style sheet still loads.
 * Without it, they would be requested only after the style sheet, and one after another. In a frame, the hidden
 * SDK frame already loads the scripts in `preloadedFiles`.
 */
function createCacheWarmingScript(
  scripts: readonly string[],
  toBuildPath: (name: string) => string,
) {
  const isPreloaded = (path: string) =>
    PAGES.some(({ preloadedFiles = [], laterPreloadedFiles = [] }) =>
      [...preloadedFiles, ...laterPreloadedFiles.flat()].includes(path),
    )
  const paths = scripts.map(name => `${name}.js`)
  const toList = (names: string[]) => JSON.stringify(names.map(toBuildPath))
  return `for (const path of self === top ? ${toList(paths)} : ${toList(paths.filter(path => !isPreloaded(path)))}) fetch('/' + path).then(answer => answer.text()).catch(() => {})`
}

/** Creates a script that adds another company's script a second later, so that our own page shows first. */
function createDelayedScript(src: string) {
  return `setTimeout(() => document.head.append(Object.assign(document.createElement('script'), { src: ${JSON.stringify(src)} })), 1000)`
}

/** A script that reloads the page. It runs if one of the page's first scripts fails to load. */
const RELOAD_SCRIPT = 'setTimeout(() => location.reload(), 3000)'
