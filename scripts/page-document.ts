import type { ServedPage } from '../src/pages/served'

/**
 * The small document behind a page's address. The page loader stands inline, because it is the
 * one script that has to run before anything was fetched; it reads from its own element what to
 * bring in. All that a page loads comes from its own build's folder.
 */
export function pageDocument(
  page: ServedPage,
  files: ReadonlyMap<string, string | Uint8Array>,
  folder: string,
  policy: string,
) {
  const own = (name: string) => `${folder}/${name}`
  const loading = page.hasLoader ? LOADER : ''
  if (page.isInline) {
    const scripts = [...page.head, ...(page.loads ?? [])].map(name => `${own(name)}.js`)
    const sheets = (page.sheets ?? []).map(name => `${own(name)}.css`)
    return `<div id="${page.bodyId}" class="pm-view" data-scripts="${scripts.join(' ')}" data-sheets="${sheets.join(' ')}">${loading}</div>`
  }
  const face = page.sheets && `<style>${files.get('styles/title_face.css')}</style>\n`
  const loader = page.loads?.length && files.get('scripts/page-loader.js')
  return `<!doctype html>
<html lang="en">
<head>
<meta charset="utf-8">
${page.isApp ? `<meta http-equiv="Content-Security-Policy" content="${policy}">\n` : ''}<meta name="viewport" content="width=device-width, initial-scale=1${page.isApp ? ', viewport-fit=cover' : ''}">
<link rel="icon" href="data:,">
<title>${page.title ?? ''}</title>
${face ?? ''}${(page.sheets ?? []).map(name => `<link rel="stylesheet" href="/${own(name)}.css">\n`).join('')}${page.head.map(name => `<script src="/${own(name)}.js" onerror="${RELOAD}"></script>\n`).join('')}</head>
<body class="pm-view"${page.bodyId ? ` id="${page.bodyId}"` : ''}>
${loading}${loader ? `<script data-scripts="${page.loads?.map(own).join(' ')}">${loader}</script>\n` : ''}</body>
</html>
`
}

const LOADER = '<div id="pm-loader" role="status" aria-label="Loading"></div>\n'
/** Without one of its first scripts a page would stay empty. */
const RELOAD = 'setTimeout(() => location.reload(), 3000)'
