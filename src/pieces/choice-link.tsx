import type { ComponentChildren } from 'preact'
import { safeUrl } from '../tools/safe-url'

interface ChoiceLinkProps {
  /** Where the choice has a page of its own, for those who want it in another window. */
  href?: string
  /** Without it, what lies around the link hears the tap. */
  onChoose?(): void
  children: ComponentChildren
  class?: string
  id?: string
  tabIndex?: number
}

/** Something to choose on this page. Where it has an address it can be copied and opened, too. */
export function ChoiceLink({ href, onChoose, ...attributes }: ChoiceLinkProps) {
  const address = safeUrl(href)
  if (!address) return <button type="button" {...attributes} onClick={onChoose} />
  return (
    <a
      {...attributes}
      href={address}
      target="_blank"
      rel="noopener"
      onClick={event => {
        if (isForOtherWindow(event)) return
        event.preventDefault()
        onChoose?.()
      }}
    />
  )
}

/** The browser itself opens a link in a tab or window of its own for whoever holds one of these keys. */
export function isForOtherWindow({ ctrlKey, metaKey, shiftKey, altKey }: MouseEvent) {
  return ctrlKey || metaKey || shiftKey || altKey
}
