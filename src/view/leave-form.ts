/**
 * Some sites have one form around their whole page, and browsers count our fields in it as its own: Enter
 * in one would send that form, with what the shopper has typed, and an empty one would keep it back. A
 * field whose `form` names none belongs to no form.
 */
export function leaveForm(element: Element) {
  for (const field of [...(element.closest('form')?.elements ?? [])])
    if (element.contains(field)) field.setAttribute('form', '')
}
