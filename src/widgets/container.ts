import { addStyle } from '../bridge/page/document-head'
import { createElement } from '../bridge/page/page-element'
import { stopScrolling } from './stop-scrolling'

export type DisplayMode = 'modal' | 'sideMenu' | 'inline'

const containers: Container[] = []
/** What lies open over the page, the topmost last. */
const openPanels: Container[] = []

/** Makes an element of the merchant's page a panel that opens over it, or a part of it. */
export class Container {
  readonly wrapper = createElement('div', 'pellmora-container-wrapper')
  mode: DisplayMode = 'modal'
  opened = false
  grip?: HTMLElement
  color?: string
  openCallback?: () => void
  closeCallback?: () => void
  private cameFrom: HTMLElement | null = null
  private letScroll?: () => void

  static getRegisteredContainers(): readonly Container[] {
    return containers
  }

  constructor(
    readonly element: HTMLElement,
    onReady?: (container: Container) => void,
  ) {
    const { wrapper } = this
    if (!containers.length) document.addEventListener('keydown', closeTopmost)
    containers.push(this)
    if (element.id) {
      element.classList.add(element.id)
      wrapper.classList.add(`${element.id}-wrapper`)
      nameAfter(element)
    }
    // Merchants' sheets know every panel by this id, and one from another by the class above.
    element.id = 'pellmora-container'
    element.tabIndex = -1
    this.setDisplayMode('modal')
    wrapper.addEventListener('click', event => {
      event.stopPropagation()
      this.close()
    })
    const place = () => {
      this.close()
      this.show()
      element.classList.add('pellmora-container-background-color')
      element.parentElement?.append(wrapper)
      onReady?.(this)
    }
    addStyle('styles/manifests/default/container.css', place, place)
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
    const { element, wrapper } = this
    this.mode = mode === 'inline' || mode === 'sideMenu' ? mode : 'modal'
    element.classList.toggle('pellmora-container-inline', this.mode !== 'modal')
    element.classList.toggle('pellmora-container-modal', this.mode === 'modal')
    if (this.isInInlineMode()) {
      this.leavePage()
      element.removeAttribute('role')
      element.removeAttribute('inert')
      mark(element, true)
      mark(wrapper, false)
    } else {
      // By its role the sheets tell what lies over the page from what stands in it.
      element.setAttribute('role', 'dialog')
      this.mark()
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
    if (closeOthers) for (const container of containers) container.close()
    this.leavePage()
    this.opened = true
    openPanels.push(this)
    document.body.classList.add('wrapper-open')
    this.mark()
    // Before it is there, nobody would know why the page stands still.
    if (this.wrapper.isConnected) {
      this.letScroll = stopScrolling()
      this.takeFocus()
    }
    this.openCallback?.()
  }

  close() {
    if (this.isInInlineMode()) return
    const { element, cameFrom } = this
    const hadFocus = element.contains(document.activeElement)
    this.leavePage()
    this.mark()
    if (hadFocus) cameFrom?.focus({ preventScroll: true })
    this.closeCallback?.()
  }

  onOpen(callback: () => void) {
    this.openCallback = callback
  }

  onClose(callback: () => void) {
    this.closeCallback = callback
  }

  hide() {
    this.setShown(false)
  }

  show() {
    this.setShown(true)
  }

  setFrameColor(color: string) {
    this.color = color
    const framed = this.element.parentElement?.querySelectorAll<HTMLElement | SVGElement>(
      '.pellmora-container-color',
    )
    for (const { tagName, style } of framed ?? []) {
      if (tagName.toLowerCase() === 'g') style.fill = color
      else Object.assign(style, { background: color, borderColor: color })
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

  private setShown(isShown: boolean) {
    for (const { classList } of [this.element, this.wrapper]) {
      classList.toggle('visible', isShown)
      classList.toggle('hidden', !isShown)
    }
  }

  private mark() {
    const { element, wrapper, opened } = this
    mark(element, opened)
    mark(wrapper, opened)
    element.toggleAttribute('inert', !opened)
    // Of two panels at the same place, the later one is seen.
    openPanels.forEach((panel, at) => {
      panel.wrapper.style.zIndex = `${2147483000 + 2 * at}`
      panel.element.style.zIndex = `${2147483001 + 2 * at}`
    })
  }

  private leavePage() {
    const at = openPanels.indexOf(this)
    if (at >= 0) openPanels.splice(at, 1)
    if (!openPanels.length) document.body.classList.remove('wrapper-open')
    this.opened = false
    this.letScroll?.()
    this.letScroll = undefined
  }

  /** Whoever opens a panel goes on in it: our frames never take the focus from a page themselves. */
  private takeFocus() {
    const { element } = this
    const before = document.activeElement
    if (!element.contains(before)) this.cameFrom = before as HTMLElement | null
    const frame = element.querySelector('iframe')
    ;(frame ?? element).focus({ preventScroll: true })
  }
}

function mark({ classList }: Element, isOpen: boolean) {
  classList.toggle('opened', isOpen)
  classList.toggle('closed', !isOpen)
}

/** "pellmora-order-history-container" is the "order history" to whoever can't see it. */
function nameAfter(element: HTMLElement) {
  if (element.hasAttribute('aria-label')) return
  const name = element.id.replace(/^pellmora-|-container$/g, '').replaceAll('-', ' ')
  element.setAttribute('aria-label', name)
}

function closeTopmost(event: KeyboardEvent) {
  if (event.key === 'Escape' && !event.defaultPrevented) openPanels.at(-1)?.close()
}
