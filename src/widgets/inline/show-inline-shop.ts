import { addStyle, appendHead, buildURL } from '../../bridge/page/document-head'
import { loadTitleFont } from '../../bridge/page/load-title-font'
import { pellmoraWidget } from '../../bridge/pellmora-widget'
import { WHOLE_WIDTH } from '../base-widget'
import { createFailureNotice } from '../load-failure-notice'

/** Resolves when the store front's scripts and style sheets have loaded. */
let whenResourcesLoaded: Promise<unknown> | undefined

/**
 * Shows the store front in an element of the merchant's page. `markup` names its scripts and style sheets.
 * While these load, the page may create another store front: then `isReplaced` returns true.
 */
export async function showInlineShop(element: Element, markup: string, isReplaced: () => boolean) {
  element.innerHTML = markup
  const page = element.querySelector<HTMLElement>('#pellmora-store-front')!
  const { scripts = '', sheets = '' } = page.dataset
  // The shop gets its width from the empty `spacer`, and not from its own content: a long line would widen
  // the merchant's page.
  page.style.cssText = 'width: 0; min-width: 100%'
  const spacer = document.createElement('canvas')
  spacer.style.cssText = `display: block; height: 0; ${WHOLE_WIDTH}`
  element.prepend(spacer)
  loadTitleFont()
  // The scripts load only once: a merchant's router may rebuild the page, even while they are loading.
  whenResourcesLoaded ??= Promise.all([
    ...sheets.split(' ').map(loadStyle),
    ...scripts.split(' ').map(loadScript),
  ])
  try {
    await whenResourcesLoaded
  } catch {
    // Only a reload of the page helps, because scripts that have run must not run again.
    return element.replaceChildren(createFailureNotice(() => location.reload()))
  }
  if (isReplaced()) page.remove()
  else pellmoraWidget.pageLoaded?.(page)
}

/** Resolves even if a site's content policy blocks the style sheet: the store front works without it. */
function loadStyle(name: string) {
  return new Promise<void>(done => addStyle(buildURL(name), done, done))
}

/** Scripts load at the same time, but run in the order of these calls. */
function loadScript(name: string) {
  const script = document.createElement('script')
  script.async = false
  script.src = buildURL(name)
  return new Promise<void>((done, fail) => {
    script.onerror = fail
    appendHead(script, done)
  })
}
