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
 * Stores can style their own texts. Text that anybody can write, like a review, is `plain`: it loses its
 * styles, because with them it could look like a part of the shop.
 */
export function sanitise(markup: string, plain = false): string {
  if (plain) return DOMPurify.sanitize(markup, REVIEW_RULES)
  return DOMPurify.sanitize(markup, {
    USE_PROFILES: { html: true, svg: true },
    FORBID_TAGS: ['style', 'form', 'input', 'textarea', 'select', 'button', 'dialog'],
    FORBID_ATTR: ['id', 'name', 'xlink:href', 'overflow'],
  })
}

// In a test without a document DOMPurify has no hooks.
if (DOMPurify.isSupported) {
  DOMPurify.addHook('afterSanitizeAttributes', adaptLink)
  DOMPurify.addHook('afterSanitizeAttributes', removePositionStyles)
  DOMPurify.addHook('afterSanitizeAttributes', addEmptyAlt)
}

/**
 * Removes styles that would move an element over the page around the text. One of our own classes in the text
 * could do the same: against that, our style sheet has a rule for all elements of such a text (`.pm-markup *`).
 */
function removePositionStyles(element: Element) {
  const { style } = element as HTMLElement
  for (const name of Array.from(style ?? [])) {
    const isNegative = name.startsWith('margin') && style.getPropertyValue(name).includes('-')
    if (isNegative || /^(position|transform|translate|scale)$/.test(name))
      style.removeProperty(name)
  }
}

/** Screen readers would read out the address of a picture without `alt`. */
function addEmptyAlt(element: Element) {
  if (element.tagName === 'IMG' && !element.hasAttribute('alt')) element.setAttribute('alt', '')
}

/** Makes a link open in a new tab: in a frame, the linked page would replace the widget. */
function adaptLink(element: Element) {
  const address = element.getAttribute('href')
  if (address === null || /^(mailto|tel|sms):/i.test(address)) return
  if (address.startsWith('#')) {
    // The hash of our pages names the shown screen, so this link would change the screen.
    element.removeAttribute('href')
    return
  }
  element.setAttribute('target', '_blank')
  element.setAttribute('rel', 'noopener')
}
