import DOMPurify from 'dompurify'

/** The tags and attributes that a review can have. A table, for example, could be wider than the page. */
const REVIEW_RULES = {
  ALLOWED_TAGS: 'a b blockquote br div em i img li ol p q s small span strong sub sup u ul'.split(
    ' ',
  ),
  ALLOWED_ATTR: ['alt', 'href', 'src'],
}

/**
 * Makes markup from the backend safe to show. Formatting, lists, links and pictures stay. Scripts and
 * form fields are removed, and so is what would change the page around the text.
 *
 * Stores can style their own texts. A text that anybody can write, like a review, is `untrusted`. It loses its
 * styles, because with them it could look like a part of the shop.
 */
export function sanitise(markup: string, untrusted = false): string {
  if (untrusted) return DOMPurify.sanitize(markup, REVIEW_RULES)
  return DOMPurify.sanitize(markup, {
    USE_PROFILES: { html: true, svg: true },
    FORBID_TAGS: ['style', 'form', 'input', 'textarea', 'select', 'button', 'dialog'],
    FORBID_ATTR: ['id', 'name', 'xlink:href', 'overflow'],
  })
}

// In a test without a document DOMPurify has no hooks.
if (DOMPurify.isSupported) {
  DOMPurify.addHook('afterSanitizeAttributes', removeHashLink)
  DOMPurify.addHook('afterSanitizeAttributes', makeLinkOpenInNewTab)
  DOMPurify.addHook('afterSanitizeAttributes', removePositionStyles)
  DOMPurify.addHook('afterSanitizeAttributes', addEmptyAlt)
}

/**
 * Removes styles that would move an element out of the text, over the rest of the page. A text could also use
 * one of our own CSS classes for that. A rule for `.pm-markup *` in our style sheet prevents it.
 */
function removePositionStyles(element: Element) {
  const { style } = element as HTMLElement
  for (const name of Array.from(style ?? [])) {
    const isNegative = name.startsWith('margin') && style.getPropertyValue(name).includes('-')
    if (isNegative || /^(position|transform|translate|scale)$/.test(name))
      style.removeProperty(name)
  }
}

/** For a picture without `alt`, screen readers would read out the URL. */
function addEmptyAlt(element: Element) {
  if (element.tagName === 'IMG' && !element.hasAttribute('alt')) element.setAttribute('alt', '')
}

/** A link like "#history" would change the screen, because the hash of our pages says which screen shows. */
function removeHashLink(element: Element) {
  if (element.getAttribute('href')?.startsWith('#')) element.removeAttribute('href')
}

/** Without a new tab, the linked page would replace our widget in its frame. */
function makeLinkOpenInNewTab(element: Element) {
  const href = element.getAttribute('href')
  if (href === null || /^(mailto|tel|sms):/i.test(href)) return
  element.setAttribute('target', '_blank')
  element.setAttribute('rel', 'noopener')
}
