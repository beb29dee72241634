/**
 * Returns a function that opens and closes a side panel. It also moves the focus into the panel and back,
 * because our frames never take the focus by themselves.
 */
export function createPanelOpener(panel: HTMLElement) {
  let focusedBefore: HTMLElement | null = null
  return (isOpen: boolean) => {
    const focused = document.activeElement as HTMLElement | null
    const wasInside = panel.contains(focused)
    panel.toggleAttribute('inert', !isOpen)
    if (!isOpen && wasInside) focusedBefore?.focus()
    if (!isOpen) return
    if (!wasInside) focusedBefore = focused
    panel.querySelector('iframe')?.focus()
  }
}
