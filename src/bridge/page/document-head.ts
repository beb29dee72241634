import { buildName } from '../../tools/build-name'
import { pellmoraWidget } from '../pellmora-widget'
import { isMainWindow } from './main-window'

const STYLE_SHEET_ID = 'pellmora-stylesheet'

/**
 * The address of one of our files. On a merchant's page this is a full address on the widget host, the server
 * of all our files. On our own pages the path is enough.
 */
export function buildURL(path: string): string {
  return pellmoraWidget.hostName ? `${pellmoraWidget.hostName}/${path}` : path
}

/** Adds an element to the head of this page. */
export function appendHead(element: HTMLElement, onLoad?: () => void) {
  appendToDocumentHead(document, element, onLoad)
}

export function appendToDocumentHead(page: Document, element: HTMLElement, onLoad?: () => void) {
  if (onLoad) element.onload = onLoad
  page.head.append(element)
}

/**
 * Adds a style sheet, unless the page has it already: each added sheet makes the browser restyle the whole
 * page. `onFail` is called if the sheet can't load, for example because of the site's content policy.
 */
export function addStyle(pathOrUrl: string, onLoad = () => {}, onFail = () => {}) {
  const href = toVersionedUrl(pathOrUrl)
  const links = document.head.querySelectorAll<HTMLLinkElement>(`#${STYLE_SHEET_ID}`)
  const existingLink = [...links].find(link => link.getAttribute('href') === href)
  const link =
    existingLink ??
    createHeadElement('link', STYLE_SHEET_ID, { type: 'text/css', rel: 'stylesheet', href })
  if (existingLink?.sheet) return void setTimeout(onLoad)
  // If several callers wait for the same sheet, their callbacks run in separate tasks: the page stays
  // responsive in between.
  link.addEventListener('load', existingLink ? () => setTimeout(onLoad) : onLoad, { once: true })
  link.addEventListener('error', onFail, { once: true })
  if (existingLink) return
  link.onerror = () => link.remove()
  appendHead(link)
}

/** With `onFail`, a script that fails to load is removed from the page, so that it can be added again. */
export function addScript(pathOrUrl: string, onLoad?: () => void, onFail?: () => void) {
  const script = scriptElement({ src: toVersionedUrl(pathOrUrl) })
  if (onFail)
    script.onerror = () => {
      script.remove()
      onFail()
    }
  appendHead(script, onLoad)
}

/** `addScript` with a promise, which resolves when the script has run. It never settles if loading fails. */
export function addScriptP(pathOrUrl: string): Promise<void> {
  return new Promise(resolve => addScript(pathOrUrl, resolve))
}

export function addRawScript(text: string) {
  appendHead(scriptElement({ text }))
}

/** `addRawScript` with a promise, for merchants' code that waits for it. The script has run at once. */
export async function addRawScriptP(text: string) {
  addRawScript(text)
}

/** Adds structured data about the page for search engines. */
export function addJsonMetadata(page: Document, data: unknown, onLoad?: () => void) {
  const script = createHeadElement('script', 'pellmora-widget-plugin-metadata', {
    type: 'application/ld+json',
    text: JSON.stringify(data),
  })
  appendToDocumentHead(page, script, onLoad)
}

export function addMetaTag(
  page: Document,
  tag: { name: string; value: string; content: string },
  onLoad?: () => void,
) {
  const meta = page.createElement('meta')
  meta.setAttribute(tag.name, tag.value)
  meta.content = tag.content
  appendToDocumentHead(page, meta, onLoad)
}

/** Adds an Open Graph tag, which social networks read when a shopper shares the page: "og:title". */
export function addGraphMetadata(
  page: Document,
  { property, content }: { property: string; content: string },
  onLoad?: () => void,
) {
  addMetaTag(page, { name: 'property', value: property, content }, onLoad)
}

/**
 * Removes the link to the page's canonical address. Search engines would list that address for our products
 * instead of this page.
 */
export function removeCanonicalTags() {
  for (const link of document.querySelectorAll('link[rel="canonical"]')) link.remove()
}

export function setPageTitle(title: string) {
  if (isMainWindow()) document.title = title
}

export function setPageDescription(text: string) {
  if (!isMainWindow()) return
  const description = document.head.querySelector<HTMLMetaElement>('meta[name="description"]')
  if (description) description.content = text
  else addMetaTag(document, { name: 'name', value: 'description', content: text })
}

function scriptElement(source: { src: string } | { text: string }) {
  return createHeadElement('script', 'pellmora-widget-plugin-script', {
    type: 'text/javascript',
    ...source,
  })
}

function createHeadElement<Tag extends 'link' | 'script'>(
  tag: Tag,
  id: string,
  fields: Partial<HTMLElementTagNameMap[Tag]>,
) {
  return Object.assign(document.createElement(tag), { id }, fields)
}

/**
 * On a merchant's page: the full address of one of our files, followed by the build's name. Browsers cache
 * our files for hours, and must not mix files of different builds. On our own pages the path stays as it is.
 */
function toVersionedUrl(pathOrUrl: string) {
  if (pathOrUrl.startsWith('http') || !pellmoraWidget.hostName) return pathOrUrl
  return `${buildURL(pathOrUrl)}?${buildName}`
}
