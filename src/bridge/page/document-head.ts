import { buildName } from '../../tools/build-name'
import { pellmoraWidget } from '../pellmora-widget'
import { isMainWindow } from './main-window'

const SHEET = 'pellmora-stylesheet'

/** On a merchant's page, paths of ours lie on the widget host; anywhere else they are relative. */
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
 * Once for all parts of a page that want it: each sheet has the browser style a merchant's whole page anew.
 * A site's own policy may keep it away: then `onFail` is called.
 */
export function addStyle(pathOrUrl: string, onLoad = () => {}, onFail = () => {}) {
  const href = absolute(pathOrUrl)
  const links = document.head.querySelectorAll<HTMLLinkElement>(`#${SHEET}`)
  const known = [...links].find(link => link.getAttribute('href') === href)
  const link = known ?? make('link', SHEET, { type: 'text/css', rel: 'stylesheet', href })
  if (known?.sheet) return void setTimeout(onLoad)
  // Whoever waited for it has much to do then: the page may answer in between.
  link.addEventListener('load', known ? () => setTimeout(onLoad) : onLoad, { once: true })
  link.addEventListener('error', onFail, { once: true })
  if (known) return
  link.onerror = () => link.remove()
  appendHead(link)
}

/** With `onFail`, a script that does not come is taken away, and may be added again. */
export function addScript(pathOrUrl: string, onLoad?: () => void, onFail?: () => void) {
  const script = scriptElement({ src: absolute(pathOrUrl) })
  if (onFail)
    script.onerror = () => {
      script.remove()
      onFail()
    }
  appendHead(script, onLoad)
}

/** Resolves once the script has run; never, when it cannot be loaded. */
export function addScriptP(pathOrUrl: string): Promise<void> {
  return new Promise(resolve => addScript(pathOrUrl, resolve))
}

export function addRawScript(text: string) {
  appendHead(scriptElement({ text }))
}

export async function addRawScriptP(text: string) {
  addRawScript(text)
}

/** Describes the page to search engines. */
export function addJsonMetadata(page: Document, data: unknown, onLoad?: () => void) {
  const script = make('script', 'pellmora-widget-plugin-metadata', {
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

export function addGraphMetadata(
  page: Document,
  { property, content }: { property: string; content: string },
  onLoad?: () => void,
) {
  addMetaTag(page, { name: 'property', value: property, content }, onLoad)
}

/** Search engines would otherwise count the page's own products as another page's. */
export function removeCanonicalTags() {
  for (const link of document.querySelectorAll('link[rel="canonical"]')) link.remove()
}

export function setPageTitle(title: string) {
  if (isMainWindow()) document.title = title
}

export function setPageDescription(text: string) {
  if (!isMainWindow()) return
  const found = document.head.querySelector<HTMLMetaElement>('meta[name="description"]')
  if (found) found.content = text
  else addMetaTag(document, { name: 'name', value: 'description', content: text })
}

function scriptElement(source: { src: string } | { text: string }) {
  return make('script', 'pellmora-widget-plugin-script', { type: 'text/javascript', ...source })
}

function make<Tag extends 'link' | 'script'>(
  tag: Tag,
  id: string,
  fields: Partial<HTMLElementTagNameMap[Tag]>,
) {
  return Object.assign(document.createElement(tag), { id }, fields)
}

/**
 * On a merchant's page browsers keep each of our files for hours, from whatever build it was. Asked
 * for under the name of the asking script's build, none comes from an earlier one.
 */
function absolute(pathOrUrl: string) {
  if (pathOrUrl.startsWith('http') || !pellmoraWidget.hostName) return pathOrUrl
  return `${buildURL(pathOrUrl)}?${buildName}`
}
