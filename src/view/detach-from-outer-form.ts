const FIELDS = 'button, fieldset, input, output, select, textarea'

/**
 * Some sites have one form around their whole page, and browsers count our fields in it as its own: Enter
 * in one would send that form, with what the shopper has typed, and an empty one would keep it back. A
 * field whose `form` names none belongs to no form.
 */
export function detachFromOuterForm(element: Element) {
  const outer = element.closest('form')
  if (!outer) return
  // Not by the form's own list: a field of the site that is called "elements" hides that.
  for (const field of element.querySelectorAll<HTMLInputElement>(FIELDS))
    if (field.form === outer) field.setAttribute('form', '')
}
