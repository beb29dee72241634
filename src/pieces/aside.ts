import type { ComponentType } from 'preact'
import { mount, refresh } from '../view/refresh'
import { catchFocus } from './catch-focus'
import { keepInSight } from './keep-in-sight'
import { isCovered, settle } from './layer'

interface AsideOptions {
  className: string
  /** Asked by Escape, unless the shopper is busy elsewhere. */
  onDismiss(): void
}

/**
 * Shows a view above the page, which can be used all the while. Tab comes to it before all else.
 * Returns what takes it away.
 */
export function openAside(view: ComponentType, { className, onDismiss }: AsideOptions): () => void {
  const element = document.createElement('div')
  element.className = `pm-view pm-layer pm-aside ${className}`
  document.body.prepend(element)
  const unmount = mount(view, element)
  // Something may lie over the page already, and so over this.
  settle()
  keepInSight(element)
  catchFocus(element.querySelector<HTMLElement>('[tabindex="-1"]'))

  const onKey = (event: KeyboardEvent) => {
    const { activeElement } = document
    const isElsewhere = activeElement !== document.body && !element.contains(activeElement)
    if (event.key !== 'Escape' || event.defaultPrevented || isElsewhere || isCovered()) return
    event.preventDefault()
    onDismiss()
    refresh()
  }
  document.addEventListener('keydown', onKey)
  return () => {
    document.removeEventListener('keydown', onKey)
    unmount()
    element.remove()
  }
}
