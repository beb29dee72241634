/**
 * Slides a panel in and out. Our frames never take the focus from a page: whoever opens a panel goes
 * on in it because the page hands it over, and then where she was before.
 */
export function sidePanel(panel: HTMLElement) {
  let cameFrom: HTMLElement | null = null
  return (isOpen: boolean) => {
    const before = document.activeElement as HTMLElement | null
    const wasInside = panel.contains(before)
    panel.toggleAttribute('inert', !isOpen)
    if (!isOpen && wasInside) cameFrom?.focus()
    if (!isOpen) return
    if (!wasInside) cameFrom = before
    panel.querySelector('iframe')?.focus()
  }
}
