import { buildId } from '../../tools/build-id'
import { trustedScriptUrl } from '../../tools/trusted-script-url'
import { pellmoraWidget } from '../pellmora-widget'
import { isMainWindow } from './main-window'

const STYLE_SHEET_ID = 'pellmora-stylesheet'

/** The URL of one of our files. On a merchant's page this is a full URL on our server. */
export function buildURL(path: string): string {
  return pellmoraWidget.hostName ? `${pellmoraWidget.hostName}/${path}` : path
}

export function appendHead(element: HTMLElement, onLoad?: () => void) {
  appendToDocumentHead(document, element, onLoad)
}

export function appendToDocumentHead(page: Document, element: HTMLElement, onLoad?: () => void) {
  if (onLoad) element.onload = onLoad
  page.head.append(element)
}

/**
 * Adds a style sheet, unless the page already has it. `onFail` is called if the sheet can't load, for example
 * because the site's content policy forbids it.
 */
export function addStyle(pathOrUrl: string, onLoad = () => {}, onFail = () => {}) {
  const href = toVersionedUrl(pathOrUrl)
  const links = document.head.querySelectorAll<HTMLLinkElement>(`#${STYLE_SHEET_ID}`)
  const existingLink = [...links].find(link => link.getAttribute('href') === href)
  const link =
    existingLink ??
    createHeadElement('link', STYLE_SHEET_ID, { type: 'text/css', rel: 'stylesheet', href })
  if (existingLink?.sheet) return void setTimeout(onLoad)
  // If several callers add this style sheet, the page can respond to the shopper between their callbacks.
  link.addEventListener('load', existingLink ? () => setTimeout(onLoad) : onLoad, { once: true })
  link.addEventListener('error', onFail, { once: true })
  if (existingLink) return
  link.onerror = () => link.remove()
  appendHead(link)
}

/** Adds a script. With `onFail`, a script that doesn't load is removed from the page again. */
export function addScript(pathOrUrl: string, onLoad?: () => void, onFail?: () => void) {
  const script = scriptElement({ src: trustedScriptUrl(toVersionedUrl(pathOrUrl)) })
  if (onFail)
    script.onerror = () => {
      script.remove()
      onFail()
    }
  appendHead(script, onLoad)
}

/** Returns a promise ("P") that resolves when the script has run. If the script fails, it never settles. */
export function addScriptP(pathOrUrl: string): Promise<void> {
  return new Promise(resolve => addScript(pathOrUrl, resolve))
}

/** Runs the text of a script in this page. */
export function addRawScript(text: string) {
  appendHead(scriptElement({ text }))
}

/** Runs the text of a script, and returns a promise ("P"), because merchants' code expects one. */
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

/** Adds an Open Graph tag like "og:title", which social networks read when a shopper shares the page. */
export function addGraphMetadata(
  page: Document,
  { property, content }: { property: string; content: string },
  onLoad?: () => void,
) {
  addMetaTag(page, { name: 'property', value: property, content }, onLoad)
}

/**
 * Removes the link to the page's "canonical" URL. Otherwise search engines would list that URL instead of the
 * page with our products.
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
 * Adds our server and the build's name to a file's path, on merchants' pages. Browsers cache our files for
 * hours, and without the build's name they could mix files of different builds.
 */
function toVersionedUrl(pathOrUrl: string) {
  if (pathOrUrl.startsWith('http') || !pellmoraWidget.hostName) return pathOrUrl
  return `${buildURL(pathOrUrl)}?${buildId}`
}
