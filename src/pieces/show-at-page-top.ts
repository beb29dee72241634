import type { ComponentType } from 'preact'
import { mount, redraw } from '../view/redraw'

interface PageTopOptions {
  className: string
  /** Called when the shopper presses Escape inside the view. This function has to remove the view. */
  onDismiss(): void
}

/** The class of the element at a page's top to which `showAtPageTop` adds its views. */
export const PAGE_TOP_CLASS = 'pm-asides'

/**
 * Shows a view as a part of the page instead of over it, so that the shopper can go on using the rest.
 * Returns the function that removes the view.
 */
export function showAtPageTop(
  view: ComponentType,
  { className, onDismiss }: PageTopOptions,
): () => void {
  const container = document.querySelector<HTMLElement>(`.${PAGE_TOP_CLASS}`) ?? document.body
  const element = document.createElement('div')
  element.className = `pm-view pm-aside ${className}`
  element.addEventListener('keydown', event => {
    if (event.key !== 'Escape') return
    event.preventDefault()
    onDismiss()
    redraw()
  })
  container.prepend(element)
  const unmount = mount(view, element)
  return () => {
    const hadFocus = element.contains(document.activeElement)
    unmount()
    element.remove()
    if (hadFocus) container.focus({ preventScroll: true })
  }
}
