const FIELD_SELECTOR = 'button, fieldset, input, output, select, textarea'

/**
 * Some sites have one form around their whole page, and browsers treat our fields as a part of it: the
 * Enter key would submit that form with what the shopper typed here, and an empty required field would
 * block it. An empty `form` attribute detaches a field.
 */
export function detachFromOuterForm(element: Element) {
  const outer = element.closest('form')
  if (!outer) return
  // `outer.elements` isn't reliable: a field of the site with the name "elements" replaces it.
  for (const field of element.querySelectorAll<HTMLInputElement>(FIELD_SELECTOR))
    if (field.form === outer) field.setAttribute('form', '')
}
