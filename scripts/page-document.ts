import { PAGES, type ServedPage } from '../src/pages/served'

interface Host {
  /** Of this build's scripts and sheets. */
  folder: string
  /** The phone app's content policy. */
  policy: string
  backend: string
}

/**
 * The small document behind a page's address. The page loader stands inline, because it is the
 * one script that has to run before anything was fetched; it reads from its own element what to
 * bring in. All that a page loads comes from its own build's folder.
 */
export function pageDocument(
  page: ServedPage,
  files: ReadonlyMap<string, string | Uint8Array>,
  { folder, policy, backend }: Host,
) {
  const own = (name: string) => `${folder}/${name}`
  const loading = page.hasLoader ? LOADER : ''
  if (page.isInline) {
    const scripts = [...page.head, ...(page.loads ?? [])].map(name => `${own(name)}.js`)
    const sheets = (page.sheets ?? []).map(name => `${own(name)}.css`)
    return `<div id="${page.bodyId}" class="pm-view" data-scripts="${scripts.join(' ')}" data-sheets="${sheets.join(' ')}">${loading}</div>`
  }
  const face = page.sheets && `<style>${files.get('styles/title_face.css')}</style>\n`
  // On a slow line each wait for the next thing to ask for is felt.
  const early = [
    page.asksBackend && `<link rel="preconnect" href="${backend}">\n`,
    page.preloadedFiles &&
      `<script>${LIST_LOOKUP}${asked(page.preloadedFiles.map(own))}</script>\n`,
    hasLateScript(page) && `<script>${cached(own(`${page.loads?.at(-1)}.js`))}</script>\n`,
  ].filter(Boolean)
  // The app runs these one by one. Frames get the texts of theirs from the SDK frame.
  const coming = (page.isApp ? (page.loads ?? []) : []).map(
    name => `<link rel="preload" as="script" href="/${own(name)}.js">\n`,
  )
  const head = page.head.map(name =>
    page.hasInlineHead
      ? `<script>${files.get(`${name}.js`)}</script>\n`
      : `<script src="/${own(name)}.js" onerror="${RELOAD}"></script>\n`,
  )
  const loader = page.loads?.length && files.get('scripts/page-loader.js')
  return `<!doctype html>
<html lang="en">
<head>
<meta charset="utf-8">
${page.isApp ? `<meta http-equiv="Content-Security-Policy" content="${policy}">\n` : ''}<meta name="viewport" content="width=device-width, initial-scale=1${page.isApp ? ', viewport-fit=cover' : ''}">
<link rel="icon" href="data:,">
<title>${page.title ?? ''}</title>
${early.join('')}${face ?? ''}${(page.sheets ?? []).map(name => `<link rel="stylesheet" href="/${own(name)}.css">\n`).join('')}${coming.join('')}${head.join('')}</head>
<body class="pm-view"${page.bodyId ? ` id="${page.bodyId}"` : ''}>
${loading}${loader ? `<script data-scripts="${page.loads?.map(own).join(' ')}">${loader}</script>\n` : ''}</body>
</html>
`
}

const LOADER = '<div id="pm-loader" role="status" aria-label="Loading"></div>\n'
/**
 * The SDK frame asks the backend only for sites on the list. It reads there who they are as soon as its
 * script has come (`src/bridge/embedding.ts`), and finds the answer in the browser's cache.
 */
const LIST_LOOKUP =
  "try { fetch('/sites/' + encodeURIComponent(new URL(location.ancestorOrigins?.[0] || document.referrer).hostname) + '.txt').catch(() => {}) } catch {}\n"

/** The frame's own script takes the texts over (`src/bridge/sdk-frame/source-content.ts`). What that asks the backend goes first. */
function asked(paths: readonly string[]) {
  return `pellmoraAhead = Object.fromEntries(${JSON.stringify(paths)}.map(path => [path, fetch('/' + path, { priority: 'low' }).then(answer => answer.ok ? answer.text() : undefined).catch(() => undefined)]))`
}

/** Whether a frame's own script is none of those that the SDK frame has asked for already. */
function hasLateScript({ isApp, loads = [] }: ServedPage) {
  const isKnown = PAGES.some(({ preloadedFiles }) => preloadedFiles?.includes(`${loads.at(-1)}.js`))
  return loads.length > 0 && !isApp && !isKnown
}

/**
 * The page loader asks the SDK frame for the script, but runs only once the style sheet has come. Fetched
 * beside that sheet, the script is in the browser's cache by then, or on its way there.
 */
function cached(path: string) {
  return `fetch('/${path}').then(answer => answer.text()).catch(() => {})`
}

/** Without one of its first scripts a page would stay empty. */
const RELOAD = 'setTimeout(() => location.reload(), 3000)'
