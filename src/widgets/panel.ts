import { blackOrWhiteOn, hexOf, rgbOf } from '../bridge/colors/rgb'
import { addStyle } from '../bridge/page/document-head'
import { createElement } from '../bridge/page/page-element'
import { stopScrolling } from '../bridge/page/stop-scrolling'
import { BaseWidget } from './base-widget'
import { closePanelOnBack } from './close-panel-on-back'

const panels: Panel[] = []
/** What lies open over the page, the topmost last. */
const openPanels: Panel[] = []
let hasOpened = () => {}

/**
 * Makes an element of the merchant's page a panel that opens over it, or a part of it. Merchants know
 * it as `Container`.
 */
export class Panel {
  /** Darkens the page behind the panel, and closes it. */
  readonly wrapper = createElement('div', 'pellmora-container-wrapper')
  mode: 'modal' | 'sideMenu' | 'inline' = 'modal'
  opened = false
  grip?: HTMLElement
  color?: string
  openCallback?: () => void
  closeCallback?: () => void
  private cameFrom?: HTMLElement
  /** Where Tab leaves the open panel, to begin in it again instead of in the page that it covers. */
  private readonly edges = [edge(), edge()] as const
  private letScroll?: () => void
  /** A merchant's router may show its next page, without the panel, while that is open. */
  private readonly changes = new MutationObserver(() => {
    if (!this.element.isConnected) this.close()
  })

  static getRegisteredContainers(): readonly Panel[] {
    return panels
  }

  constructor(
    readonly element: HTMLElement,
    onReady?: (panel: Panel) => void,
  ) {
    const { wrapper } = this
    const { id, classList } = element
    if (!panels.length) {
      document.addEventListener('keydown', closeTopmost)
      hasOpened = closePanelOnBack(() => openPanels.at(-1))
    }
    panels.push(this)
    if (id) {
      classList.add(id)
      wrapper.classList.add(`${id}-wrapper`)
      // "pellmora-order-history-container" is the "order history" to whoever can't see it.
      const name = id.replace(/^pellmora-|-container$/g, '').replaceAll('-', ' ')
      element.setAttribute('aria-label', name)
    }
    // Merchants' sheets know every panel by this id, and one from another by the class above.
    element.id = 'pellmora-container'
    element.tabIndex = -1
    // It was a part of the page until now: nobody shall see it fade over everything before it has opened.
    element.style.transition = 'none'
    this.setDisplayMode('modal')
    const close = (event: Event) => {
      event.stopPropagation()
      this.close()
    }
    wrapper.addEventListener('click', close)
    const beginAgain = () => element.focus({ preventScroll: true })
    for (const edge of this.edges) edge.addEventListener('focus', beginAgain)

    const place = () => {
      // The shopper may have asked for it while there was nothing to see yet.
      const isAwaited = this.opened
      this.close()
      this.show()
      classList.add('pellmora-container-background-color')
      element.parentElement?.append(wrapper)
      onReady?.(this)
      // Shows until the widget's page has come, which may be never, and has brought its own.
      const wayOut = createElement('button', 'pellmora-container-close')
      wayOut.textContent = '✕'
      wayOut.setAttribute('type', 'button')
      wayOut.setAttribute('aria-label', 'Close')
      wayOut.addEventListener('click', close)
      element.append(wayOut)
      if (isAwaited) this.open()
    }
    addStyle('styles/manifests/default/container.css', place, () => {
      // A site's own policy may keep our sheets away, and it still wants its shop.
      element.style.cssText +=
        'position: fixed; inset: 0 0 0 auto; width: min(100%, 400px); height: 100%; margin: 0; padding: 0; border: 0; background: #fff'
      place()
      for (const part of element.querySelectorAll('div')) part.style.height = '100%'
    })
  }

  /** Takes what covers the page out of it, and the panel as well when that is wanted. */
  remove(removeElement?: boolean) {
    this.leavePage()
    this.wrapper.remove()
    if (removeElement) this.element.remove()
  }

  enableAnimation() {
    this.grip?.classList.add('animated', 'rubberBand')
  }

  setDisplayMode(mode: string) {
    const { element } = this
    this.mode = mode === 'inline' || mode === 'sideMenu' ? mode : 'modal'
    swap(element, 'pellmora-container-modal', 'pellmora-container-inline', this.mode === 'modal')
    if (this.isInInlineMode()) {
      this.leavePage()
      element.removeAttribute('role')
      this.mark(true)
      swap(this.wrapper, 'opened', 'closed', false)
    } else {
      // By its role the sheets tell what lies over the page from what stands in it.
      element.setAttribute('role', 'dialog')
      this.mark(this.opened)
    }
  }

  isInInlineMode(): boolean {
    return this.mode === 'inline'
  }

  isInSideMenuMode(): boolean {
    return this.mode === 'sideMenu'
  }

  /** A panel that lies under another one comes forward. */
  toggle(closeOthers?: boolean) {
    if (this.opened && openPanels.at(-1) === this) this.close()
    else this.open(closeOthers)
  }

  open(closeOthers?: boolean) {
    if (this.isInInlineMode()) return
    if (closeOthers) for (const panel of panels) panel.close()
    this.leavePage()
    this.opened = true
    this.element.style.transition = ''
    openPanels.push(this)
    openPanels.forEach(({ wrapper, element }, at) => {
      wrapper.style.zIndex = `${2147483000 + 2 * at}`
      element.style.zIndex = `${2147483001 + 2 * at}`
    })
    this.mark(true)
    this.takeColors()
    document.body.classList.add('wrapper-open')
    // Before its sheet is there, nobody would know why the page stands still.
    if (this.wrapper.isConnected) {
      this.letScroll = stopScrolling()
      this.changes.observe(document, { childList: true, subtree: true })
      const [start, end] = this.edges
      this.element.before(start)
      this.element.append(end)
      raise(this.element)
      hasOpened()
      this.takeFocus()
    }
    this.openCallback?.()
  }

  close() {
    if (this.isInInlineMode()) return
    const { activeElement, body } = document
    // A tap on what lies around the panel has left the focus nowhere.
    const hadFocus = this.element.contains(activeElement) || activeElement === body
    const cameFrom = this.opened && hadFocus ? this.cameFrom : undefined
    this.leavePage()
    this.mark(false)
    cameFrom?.focus({ preventScroll: true })
    this.closeCallback?.()
  }

  onOpen(callback: () => void) {
    this.openCallback = callback
  }

  onClose(callback: () => void) {
    this.closeCallback = callback
  }

  hide() {
    for (const part of [this.element, this.wrapper]) swap(part, 'visible', 'hidden', false)
  }

  show() {
    for (const part of [this.element, this.wrapper]) swap(part, 'visible', 'hidden', true)
  }

  setFrameColor(color: string) {
    this.color = color
    const framed = this.element.parentElement?.querySelectorAll<HTMLElement | SVGElement>(
      '.pellmora-container-color',
    )
    for (const { tagName, style } of framed ?? []) {
      if (tagName === 'g') style.fill = color
      else style.background = style.borderColor = color
    }
  }

  getTextElement(): HTMLElement | null {
    return this.element.querySelector('#pellmora-sidebar-text')
  }

  setText(text: string) {
    const element = this.getTextElement()
    if (element) element.textContent = text
  }

  setTextColor(color: string) {
    const element = this.getTextElement()
    if (element) element.style.color = color
  }

  private mark(isOpen: boolean) {
    const { element, wrapper } = this
    for (const part of [element, wrapper]) swap(part, 'opened', 'closed', isOpen)
    element.toggleAttribute('inert', !isOpen)
    // Also without a sheet, for browsers that don't know "inert", and whatever a page means by "visible".
    element.style.setProperty('visibility', isOpen ? '' : 'hidden', 'important')
  }

  /** Until its page has come, a dark store's panel would be a white flash over a dark site. */
  private takeColors() {
    const ground = rgbOf(BaseWidget.getColorScheme()?.pm_black ?? '')
    if (!ground) return
    const { style } = this.element
    style.setProperty('--pm-ground', hexOf(ground))
    style.setProperty('--pm-ink', hexOf(blackOrWhiteOn(ground)))
  }

  private leavePage() {
    const at = openPanels.indexOf(this)
    if (at >= 0) openPanels.splice(at, 1)
    if (!openPanels.length) document.body.classList.remove('wrapper-open')
    this.opened = false
    this.element.removeAttribute('popover')
    this.letScroll?.()
    this.letScroll = undefined
    this.changes.disconnect()
    for (const edge of this.edges) edge.remove()
  }

  /** Whoever opens a panel goes on in it. Our frames never take the focus from a page themselves. */
  private takeFocus() {
    const { element } = this
    const before = document.activeElement as HTMLElement
    if (!element.contains(before)) this.cameFrom = before
    element.focus({ preventScroll: true })
    // Stays where it is when that frame's page has not come.
    element.querySelector('iframe')?.focus({ preventScroll: true })
  }
}

/** Above all that a page has: cookie banners stand as high as a page can put them. */
function raise(element: HTMLElement) {
  if (!element.isConnected || !('showPopover' in element)) return
  element.setAttribute('popover', 'manual')
  element.showPopover()
}

function edge() {
  const element = createElement('span', 'pellmora-container-edge')
  element.tabIndex = 0
  // Takes no room and no taps, whatever a page's own sheet does to its spans.
  element.style.cssText =
    'all: initial !important; position: fixed !important; top: 0 !important; pointer-events: none !important'
  return element
}

function swap({ classList }: Element, on: string, off: string, isOn: boolean) {
  classList.toggle(on, isOn)
  classList.toggle(off, !isOn)
}

function closeTopmost({ key, defaultPrevented }: KeyboardEvent) {
  if (key === 'Escape' && !defaultPrevented) openPanels.at(-1)?.close()
}
