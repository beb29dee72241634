import type { ComponentChildren } from 'preact'
import { safeUrl } from '../tools/safe-url'

interface ChoiceLinkProps {
  href?: string
  /** Without this function, the elements around the link handle the tap. */
  onChoose?(): void
  children: ComponentChildren
  class?: string
  id?: string
  tabIndex?: number
}

/**
 * A button that chooses something on this page. With an `href` it is a link, which the shopper can also copy
 * or open in another tab.
 */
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
        if (isNewTabClick(event)) return
        event.preventDefault()
        onChoose?.()
      }}
    />
  )
}

/** Whether the shopper holds a key while clicking, like Ctrl, so that the browser opens a new tab or window. */
export function isNewTabClick({ ctrlKey, metaKey, shiftKey, altKey }: MouseEvent) {
  return ctrlKey || metaKey || shiftKey || altKey
}
