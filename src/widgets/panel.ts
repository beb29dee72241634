import { blackOrWhiteOn, hexOf, rgbOf } from '../bridge/colors/rgb'
import { addStyle } from '../bridge/page/document-head'
import { createElement } from '../bridge/page/page-element'
import { stopScrolling } from '../bridge/page/stop-scrolling'
import { pellmoraWidget } from '../bridge/pellmora-widget'
import type { SidePanel } from '../bridge/side-panel'
import { BaseWidget } from './base-widget'

/** In ms: how long a panel that has just opened ignores taps, which can be the second ones of double taps. */
const DOUBLE_TAP_MS = 400

const panels: Panel[] = []
/** The panels that are open over the page, the topmost last. */
const openPanels: Panel[] = []

/**
 * Turns an element of the merchant's page into a panel, which opens over the page or, in inline mode, is a
 * part of it. Merchants' code knows this class as `Container`.
 */
export class Panel {
  /** The darkened area behind the open panel. A tap on it closes the panel. */
  readonly wrapper = createElement('div', 'pellmora-container-wrapper')
  /** `modal` is a pop-up, `sideMenu` opens at the page's edge, and `inline` is a part of the page. */
  mode: 'modal' | 'sideMenu' | 'inline' = 'modal'
  opened = false
  /** An element of the site that `enableAnimation` shakes, like a button for this panel. Merchants' code sets it. */
  grip?: HTMLElement
  /** The colour that merchants' code has set with `setFrameColor`. */
  color?: string
  openCallback?: () => void
  closeCallback?: () => void
  /** The element that had the focus when the panel opened. */
  private focusedBefore?: HTMLElement
  /**
   * Focusable elements before the open panel and at its end. When the Tab key reaches one of them, the focus
   * returns to the panel, and never gets into the page behind it.
   */
  private readonly focusGuards = [createFocusGuard(), createFocusGuard()] as const
  private ignoresTaps = false
  private allowScrolling?: () => void
  /** Tells the browser's history that the panel has closed. */
  private leaveHistory?: () => void
  replaced?: SidePanel
  /**
   * Closes the open panel when a merchant's router removes it from the page. If it is put back at once, browsers
   * no longer show it.
   */
  private readonly pageObserver = new MutationObserver(() => {
    const { element } = this
    if (!element.isConnected || (element.popover && !element.matches(':popover-open'))) this.close()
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
    if (!panels.length) document.addEventListener('keydown', closeTopmost)
    panels.push(this)
    if (id) {
      classList.add(id)
      wrapper.classList.add(`${id}-wrapper`)
      // The panel's name for screen readers: "order history" for "pellmora-order-history-container".
      const name = id.replace(/^pellmora-|(-widget)?-container$/g, '').replaceAll('-', ' ')
      element.setAttribute('aria-label', name)
    }
    // Merchants' style sheets select all panels by this id, and a single panel by its old id, which is now a
    // class.
    element.id = 'pellmora-container'
    element.tabIndex = -1
    // The element was a part of the page until now, and is hidden without a transition: otherwise shoppers
    // would see it fade out over the page before they have opened it.
    element.style.transition = 'none'
    this.setDisplayMode('modal')
    const close = (event: Event) => {
      event.stopPropagation()
      this.close()
    }
    wrapper.addEventListener('click', event => {
      event.stopPropagation()
      this.closeOnTap()
    })
    const focusPanel = () => element.focus({ preventScroll: true })
    for (const guard of this.focusGuards) guard.addEventListener('focus', focusPanel)

    const finishSetup = () => {
      // A panel that was opened before its style sheet had loaded is not on the screen yet. So it is closed
      // here, and really opened at the end of this function.
      const wasOpened = this.opened
      this.close()
      this.show()
      classList.add('pellmora-container-background-color')
      element.parentElement?.append(wrapper)
      onReady?.(this)
      // This button shows only until the frame's page has loaded. That page has its own close button.
      const closeButton = createElement('button', 'pellmora-container-close')
      closeButton.textContent = '✕'
      closeButton.setAttribute('type', 'button')
      closeButton.setAttribute('aria-label', 'Close')
      closeButton.addEventListener('click', close)
      element.append(closeButton)
      if (wasOpened) this.open()
    }
    addStyle('styles/manifests/default/container.css', finishSetup, () => {
      // A site's content policy may block our style sheets. The shop has to work without them.
      element.style.cssText +=
        'position: fixed; inset: 0 0 0 auto; width: min(100%, 400px); height: 100%; margin: 0; padding: 0; border: 0; background: #fff'
      finishSetup()
      for (const part of element.querySelectorAll('div')) part.style.height = '100%'
    })
  }

  /** Removes the darkened area behind the panel, and with `removeElement` also the panel. */
  remove(removeElement?: boolean) {
    this.resetToClosed()
    this.wrapper.remove()
    if (removeElement) this.element.remove()
  }

  enableAnimation() {
    this.grip?.classList.add('animated', 'rubberBand')
  }

  setDisplayMode(mode: string) {
    const { element } = this
    this.mode = mode === 'inline' || mode === 'sideMenu' ? mode : 'modal'
    toggleClasses(
      element,
      'pellmora-container-modal',
      'pellmora-container-inline',
      this.mode === 'modal',
    )
    if (this.isInInlineMode()) {
      this.resetToClosed()
      element.removeAttribute('role')
      this.applyOpenState(true)
      toggleClasses(this.wrapper, 'opened', 'closed', false)
    } else {
      // Our style sheets place an element with this role over the page.
      element.setAttribute('role', 'dialog')
      this.applyOpenState(this.opened)
    }
  }

  isInInlineMode(): boolean {
    return this.mode === 'inline'
  }

  isInSideMenuMode(): boolean {
    return this.mode === 'sideMenu'
  }

  /** Opens or closes the panel. If another panel covers it, it comes to the front. */
  toggle(closeOthers?: boolean) {
    if (this.opened && openPanels.at(-1) === this) this.closeOnTap()
    else this.open(closeOthers)
  }

  /** A second tap would also hit what has appeared in the frame below the finger, like the cart's button "Back". */
  private ignoreTaps(ignoresTaps: boolean) {
    this.ignoresTaps = ignoresTaps
    const frame = this.element.querySelector('iframe')
    if (frame) frame.style.pointerEvents = ignoresTaps ? 'none' : ''
  }

  private closeOnTap() {
    if (!this.ignoresTaps) this.close()
  }

  /**
   * Opens the panel. `replaced` is a panel that has closed for this one, like the cart for the sign-in: a step back
   * opens it again.
   */
  open(closeOthers?: boolean, replaced = this.opened ? this.replaced : undefined) {
    if (this.isInInlineMode()) return
    if (closeOthers) {
      replaced ??= openPanels.filter(panel => panel !== this).at(-1)
      for (const panel of panels) panel.close()
    }
    this.resetToClosed()
    // A shopper who returns from the sign-in to the cart must not be led back to the sign-in.
    if (!earlierPanels(replaced).includes(this)) this.replaced = replaced
    this.opened = true
    this.element.style.transition = ''
    this.ignoreTaps(true)
    setTimeout(() => this.ignoreTaps(false), DOUBLE_TAP_MS)
    openPanels.push(this)
    openPanels.forEach(({ wrapper, element }, index) => {
      wrapper.style.zIndex = `${2147483000 + 2 * index}`
      element.style.zIndex = `${2147483001 + 2 * index}`
    })
    this.applyOpenState(true)
    this.applyColors()
    document.body.classList.add('wrapper-open')
    // The darkened area is added to the page when the panel's style sheet has loaded. Until then the shopper
    // sees no panel, so the page behind it isn't blocked yet.
    if (this.wrapper.isConnected) {
      this.allowScrolling = stopScrolling()
      this.pageObserver.observe(document, { childList: true, subtree: true })
      const [start, end] = this.focusGuards
      this.element.before(start)
      this.element.append(end)
      moveToTopLayer(this.element)
      this.joinHistory()
      this.takeFocus()
    }
    this.openCallback?.()
  }

  close() {
    if (this.isInInlineMode()) return
    const { activeElement, body } = document
    // The focus returns to where it was before the panel opened, unless the shopper has moved it out of the
    // panel. After a tap beside the panel, `body` has the focus.
    const hadFocus = this.element.contains(activeElement) || activeElement === body
    const focusedBefore = this.opened && hadFocus ? this.focusedBefore : undefined
    this.resetToClosed()
    this.applyOpenState(false)
    focusedBefore?.focus({ preventScroll: true })
    this.closeCallback?.()
  }

  onOpen(callback: () => void) {
    this.openCallback = callback
  }

  onClose(callback: () => void) {
    this.closeCallback = callback
  }

  /** Makes the panel invisible, but doesn't close it. */
  hide() {
    for (const part of [this.element, this.wrapper]) toggleClasses(part, 'visible', 'hidden', false)
  }

  /** Makes the panel visible after `hide`, but doesn't open it. */
  show() {
    for (const part of [this.element, this.wrapper]) toggleClasses(part, 'visible', 'hidden', true)
  }

  /** Colours the elements around the panel that have the class "pellmora-container-color". */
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

  /** The element for the panel's text, if merchants' code has added one. */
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

  /** Makes the browser's back button close this panel. */
  private joinHistory() {
    const { replaced } = this
    const goBack = () => {
      this.close()
      replaced?.open(false, replaced.replaced)
    }
    // This panel closes the replaced ones, but a step back opens them again. So they keep their history entries.
    const leave = earlierPanels(this).map(({ element }) =>
      pellmoraWidget.pageHistory?.addLayer(goBack, element),
    )
    this.leaveHistory = () => {
      for (const leaveHistory of leave) leaveHistory?.()
    }
  }

  private applyOpenState(isOpen: boolean) {
    const { element, wrapper } = this
    for (const part of [element, wrapper]) toggleClasses(part, 'opened', 'closed', isOpen)
    element.toggleAttribute('inert', !isOpen)
    // Hides a closed panel even if our style sheet hasn't loaded, the browser doesn't know "inert", or the
    // site's own styles would show it.
    element.style.setProperty('visibility', isOpen ? '' : 'hidden', 'important')
  }

  /** Colours the panel while its page loads. Otherwise a panel with a dark page would first be white. */
  private applyColors() {
    const background = rgbOf(BaseWidget.getColorScheme()?.pm_black ?? '')
    if (!background) return
    const { style } = this.element
    style.setProperty('--pm-ground', hexOf(background))
    style.setProperty('--pm-ink', hexOf(blackOrWhiteOn(background)))
  }

  /** Marks the panel as closed, and lets the shopper use the page behind it again. */
  private resetToClosed() {
    const index = openPanels.indexOf(this)
    if (index >= 0) openPanels.splice(index, 1)
    if (!openPanels.length) document.body.classList.remove('wrapper-open')
    this.opened = false
    this.element.removeAttribute('popover')
    this.allowScrolling?.()
    this.allowScrolling = undefined
    this.leaveHistory?.()
    this.pageObserver.disconnect()
    for (const guard of this.focusGuards) guard.remove()
  }

  /** Moves the focus into the panel, because the page in the panel's frame doesn't take the focus itself. */
  private takeFocus() {
    const { element } = this
    const focused = document.activeElement as HTMLElement
    if (!element.contains(focused)) this.focusedBefore = focused
    element.focus({ preventScroll: true })
    // If the frame's page didn't load, the frame is hidden, and the focus stays on the panel.
    element.querySelector('iframe')?.focus({ preventScroll: true })
  }
}

/**
 * Puts the panel above everything else: many cookie banners have the highest possible `z-index`.
 *
 * While a site's menu or quick view is open as a modal dialog, browsers ignore taps on everything else. So a tap on
 * a button in such a dialog closes the dialog. But a dialog stays in front if the visitor hasn't tapped anything yet:
 * it may ask for the age, while a link opens an event.
 */
function moveToTopLayer(element: HTMLElement) {
  if (!element.isConnected || !('showPopover' in element)) return
  for (const dialog of document.querySelectorAll<HTMLDialogElement>('dialog:modal')) {
    if (!navigator.userActivation.hasBeenActive) return
    dialog.close()
  }
  element.setAttribute('popover', 'manual')
  element.showPopover()
}

/** Returns the panels to which steps back lead from this one, the first opened one first, and this panel at the end. */
function earlierPanels(panel?: SidePanel): SidePanel[] {
  return panel ? [...earlierPanels(panel.replaced), panel] : []
}

function createFocusGuard() {
  const element = createElement('span', 'pellmora-container-edge')
  element.tabIndex = 0
  // Takes no space and no taps, even if the site's style sheet changes all spans.
  element.style.cssText =
    'all: initial !important; position: fixed !important; top: 0 !important; pointer-events: none !important'
  return element
}

function toggleClasses({ classList }: Element, on: string, off: string, isOn: boolean) {
  classList.toggle(on, isOn)
  classList.toggle(off, !isOn)
}

function closeTopmost({ key, defaultPrevented }: KeyboardEvent) {
  if (key === 'Escape' && !defaultPrevented) openPanels.at(-1)?.close()
}
