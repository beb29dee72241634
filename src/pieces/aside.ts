import type { ComponentType } from 'preact'
import { mount, refresh } from '../view/refresh'

interface AsideOptions {
  className: string
  /** Asked by Escape. */
  onDismiss(): void
}

/** What a page has for it, where it is read first and in nobody's way. */
export const ASIDE_PLACE = 'pm-asides'

/**
 * Shows a view in the page itself, which goes on below it: it covers nothing, and everything can be used
 * all the while. Returns what takes it away.
 */
export function openAside(view: ComponentType, { className, onDismiss }: AsideOptions): () => void {
  const place = document.querySelector<HTMLElement>(`.${ASIDE_PLACE}`) ?? document.body
  const element = document.createElement('div')
  element.className = `pm-view pm-aside ${className}`
  element.addEventListener('keydown', event => {
    if (event.key !== 'Escape') return
    event.preventDefault()
    onDismiss()
    refresh()
  })
  place.prepend(element)
  const unmount = mount(view, element)
  return () => {
    const hadFocus = element.contains(document.activeElement)
    unmount()
    element.remove()
    if (hadFocus) place.focus({ preventScroll: true })
  }
}
