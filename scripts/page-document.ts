import { PAGES, type ServedPage } from '../src/pages/served'

interface BuildInfo {
  /** The folder with the scripts and sheets of this build. */
  folder: string
  /** The phone app's content policy. */
  contentPolicy: string
  backendHost: string
}

/**
 * Writes the HTML of a page. The page loader is inline, so that it runs at once; its element names the
 * scripts that it has to load. Scripts and style sheets come from the folder of the page's own build.
 */
export function createPageDocument(
  page: ServedPage,
  files: ReadonlyMap<string, string | Uint8Array>,
  { folder, contentPolicy, backendHost }: BuildInfo,
) {
  const inBuild = (name: string) => `${folder}/${name}`
  const spinner = page.hasSpinner ? SPINNER : ''
  if (page.isInline) {
    const scripts = [...page.head, ...(page.loads ?? [])].map(name => `${inBuild(name)}.js`)
    const sheets = (page.sheets ?? []).map(name => `${inBuild(name)}.css`)
    return `<div id="${page.bodyId}" class="pm-view" data-scripts="${scripts.join(' ')}" data-sheets="${sheets.join(' ')}">${spinner}</div>`
  }
  const titleFont = page.sheets && `<style>${files.get('styles/title_face.css')}</style>\n`
  // Starts requests that would otherwise wait for a script, which takes long on a slow connection.
  const earlyRequests = [
    page.connectsEarly && `<link rel="preconnect" href="${backendHost}">\n`,
    page.preloadedFiles &&
      `<script>${SITE_CHECK_SCRIPT}${createFileRequests(page.preloadedFiles.map(inBuild))}</script>\n`,
    requestsOwnScript(page) &&
      `<script>${createScriptRequest(inBuild(`${page.loads?.at(-1)}.js`))}</script>\n`,
  ].filter(Boolean)
  // The app's scripts load together and run one after another. Frames get theirs from the SDK frame.
  const preloads = (page.isApp ? (page.loads ?? []) : []).map(
    name => `<link rel="preload" as="script" href="/${inBuild(name)}.js">\n`,
  )
  const head = page.head.map(name =>
    page.hasInlineHead
      ? `<script>${files.get(`${name}.js`)}</script>\n`
      : `<script src="/${inBuild(name)}.js" onerror="${RELOAD_SCRIPT}"></script>\n`,
  )
  const pageLoader = page.loads?.length && files.get('scripts/page-loader.js')
  return `<!doctype html>
<html lang="en">
<head>
<meta charset="utf-8">
${page.isApp ? `<meta http-equiv="Content-Security-Policy" content="${contentPolicy}">\n` : ''}<meta name="viewport" content="width=device-width, initial-scale=1${page.isApp ? ', viewport-fit=cover' : ''}">
<link rel="icon" href="data:,">
<title>${page.title ?? ''}</title>
${earlyRequests.join('')}${titleFont ?? ''}${(page.sheets ?? []).map(name => `<link rel="stylesheet" href="/${inBuild(name)}.css">\n`).join('')}${preloads.join('')}${head.join('')}</head>
<body class="pm-view"${page.bodyId ? ` id="${page.bodyId}"` : ''}>
${spinner}${pageLoader ? `<script data-scripts="${page.loads?.map(inBuild).join(' ')}">${pageLoader}</script>\n` : ''}</body>
</html>
`
}

const SPINNER = '<div id="pm-loader" role="status" aria-label="Loading"></div>\n'
/**
 * Requests the merchant's site from the list of sites. The SDK frame needs this answer as soon as its script
 * runs (`src/bridge/embedding.ts`), and then finds it in the browser's cache.
 */
const SITE_CHECK_SCRIPT =
  "try { fetch('/sites/' + encodeURIComponent(new URL(location.ancestorOrigins?.[0] || document.referrer).hostname) + '.txt').catch(() => {}) } catch {}\n"

/**
 * Requests the files that other frames need first. The SDK frame's script takes over their texts
 * (`src/bridge/sdk-frame/content-cache.ts`). Their priority is low, because its own requests to the
 * backend matter more.
 */
function createFileRequests(paths: readonly string[]) {
  return `pellmoraEarlyFiles = Object.fromEntries(${JSON.stringify(paths)}.map(path => [path, fetch('/' + path, { priority: 'low' }).then(answer => answer.ok ? answer.text() : undefined).catch(() => undefined)]))`
}

/** Whether a frame requests its own script early, because the SDK frame doesn't (`preloadedFiles`). */
function requestsOwnScript({ isApp, loads = [] }: ServedPage) {
  const isPreloaded = PAGES.some(({ preloadedFiles }) =>
    preloadedFiles?.includes(`${loads.at(-1)}.js`),
  )
  return loads.length > 0 && !isApp && !isPreloaded
}

/**
 * Requests a frame's own script while the style sheet loads. The page loader, which gets the script from
 * the SDK frame, runs only after the style sheet; by then the script is in the browser's cache.
 */
function createScriptRequest(path: string) {
  return `fetch('/${path}').then(answer => answer.text()).catch(() => {})`
}

/** Reloads a page if one of its first scripts fails to load. Otherwise the page would stay empty. */
const RELOAD_SCRIPT = 'setTimeout(() => location.reload(), 3000)'
