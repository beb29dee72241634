import DOMPurify from 'dompurify'

/**
 * Markup from the backend as it may be shown: formatting, lists, links and pictures stay; scripts
 * go, and so does what would ask the shopper something or change the page around it.
 */
export function sanitise(markup: string): string {
  return DOMPurify.sanitize(markup, {
    USE_PROFILES: { html: true, svg: true },
    FORBID_TAGS: ['style', 'form', 'input', 'textarea', 'select', 'button'],
    FORBID_ATTR: ['id', 'name', 'xlink:href'],
  })
}

// Without a document, as in tests of what only imports this, there is nothing to hook into.
if (DOMPurify.isSupported) DOMPurify.addHook('afterSanitizeAttributes', openOutside)

/** The page stays where it is: in a frame, a followed link would take the widget's place. */
function openOutside(element: Element) {
  const address = element.getAttribute('href')
  if (address === null || /^(mailto|tel|sms):/i.test(address)) return
  if (address.startsWith('#')) {
    // The hash tells which screen is shown.
    element.removeAttribute('href')
    return
  }
  element.setAttribute('target', '_blank')
  element.setAttribute('rel', 'noopener')
}
