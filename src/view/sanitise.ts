import DOMPurify from 'dompurify'

/** All that a review is made of. Anything with a width of its own would lie over what is beside it. */
const PLAIN = {
  ALLOWED_TAGS: 'a b blockquote br div em i img li ol p q s small span strong sub sup u ul'.split(
    ' ',
  ),
  ALLOWED_ATTR: ['alt', 'href', 'src'],
}

/**
 * Markup from the backend as it may be shown: formatting, lists, links and pictures stay; scripts
 * go, and so does what would ask the shopper something or change the page around it.
 *
 * A store may dress its own texts. What anybody could have written, like a review, is `plain`: it
 * looks as we draw it, or it could pass for a part of the shop.
 */
export function sanitise(markup: string, plain = false): string {
  if (plain) return DOMPurify.sanitize(markup, PLAIN)
  return DOMPurify.sanitize(markup, {
    USE_PROFILES: { html: true, svg: true },
    FORBID_TAGS: ['style', 'form', 'input', 'textarea', 'select', 'button', 'dialog'],
    FORBID_ATTR: ['id', 'name', 'xlink:href', 'overflow'],
  })
}

// Without a document, as in tests of what only imports this, there is nothing to hook into.
if (DOMPurify.isSupported) {
  DOMPurify.addHook('afterSanitizeAttributes', openOutside)
  DOMPurify.addHook('afterSanitizeAttributes', keepInPlace)
  DOMPurify.addHook('afterSanitizeAttributes', nameNothing)
}

/** However a text looks, it covers nothing. What a class of ours would do to it, our sheet undoes. */
function keepInPlace(element: Element) {
  const { style } = element as HTMLElement
  for (const name of Array.from(style ?? [])) {
    const isBack = name.startsWith('margin') && style.getPropertyValue(name).includes('-')
    if (isBack || /^(position|transform|translate|scale)$/.test(name)) style.removeProperty(name)
  }
}

/** A picture that says nothing of itself would be read out by its address. */
function nameNothing(element: Element) {
  if (element.tagName === 'IMG' && !element.hasAttribute('alt')) element.setAttribute('alt', '')
}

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
