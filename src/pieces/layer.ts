import type { ComponentType } from 'preact'
import { channel } from '../bridge/channel'
import { isMainWindow } from '../bridge/page/main-window'
import { pellmoraWidget } from '../bridge/pellmora-widget'
import { mount, redraw } from '../view/redraw'
import { findCoveringParent } from './find-covering-parent'
import { fitToVisiblePart } from './fit-to-visible-part'

export interface LayerOptions {
  className: string
  /**
   * Has to close the layer. Called after Escape, the phone's back button or a change of the screen, and after
   * a tap outside if `closesOnOutsideTap` is set.
   */
  onDismiss?: () => void
  /** Whether a tap beside the layer's content dismisses the layer. */
  closesOnOutsideTap?: boolean
  /** The layer stays open when the screen changes. For messages that aren't about a single screen. */
  outlivesScreen?: boolean
  /** The layer stays above layers that open later. */
  staysOnTop?: boolean
}

interface Layer extends LayerOptions {
  element: HTMLElement
  /** The element that had the focus when the layer opened, and gets it back afterwards. */
  returnFocusTo: Element | null
}

/**
 * The selector of elements that stay usable while a layer is open: toasts, and the suggestions that other
 * scripts show for a field.
 */
const NEVER_INERT_SELECTOR = '.toast-top-center, .pac-container, [role="listbox"]'
const FOCUSABLE_SELECTOR =
  'a[href], button, input, select, textarea, iframe, [tabindex], [contenteditable]'

const layers: Layer[] = []
/** Views that cover this page without being layers, like a store's open card on a phone. */
let coveringViewCount = 0
let inertElements: HTMLElement[] = []

/**
 * Covers the page with a view. The focus moves to the view's element with the attribute `data-autofocus`, or
 * else to its element with the tabindex -1. When the layer closes, the focus returns to where it was. Returns
 * the function that closes the layer.
 *
 * The attribute isn't called `autofocus`, because browsers act on `autofocus` themselves, and report an error
 * for it in frames on merchants' pages.
 */
export function openLayer(view: ComponentType, options: LayerOptions): () => void {
  const element = document.createElement('div')
  element.className = `pm-view pm-layer ${options.className}`
  const layer: Layer = { ...options, element, returnFocusTo: document.activeElement }
  if (options.closesOnOutsideTap) dismissOnOutsideTap(layer)
  if (!layers.length) {
    document.addEventListener('keydown', onKey)
    document.addEventListener('focusin', returnFocusToLayer)
  }
  layers.push(layer)
  reportWhetherCovered()
  findCoveringParent().append(element)
  const unmount = mount(view, element)
  fitToVisiblePart(element)
  updateInertAndFocus()
  const dismiss = () => {
    layer.onDismiss?.()
    redraw()
  }
  const leaveHistory = layer.onDismiss && pellmoraWidget.pageHistory?.addLayer(dismiss, element)
  return () => {
    if (!layers.includes(layer)) return
    leaveHistory?.()
    const wasOnTop = layer === topLayer()
    layers.splice(layers.indexOf(layer), 1)
    // A button in `layer` may have opened `other`. That button is now removed, so when `other` closes, the
    // focus goes to the element that had it before `layer` opened.
    for (const other of layers)
      if (element.contains(other.returnFocusTo)) other.returnFocusTo = layer.returnFocusTo
    if (!layers.length) {
      document.removeEventListener('keydown', onKey)
      document.removeEventListener('focusin', returnFocusToLayer)
    }
    // Also while other layers stay open: `leaveHistory` may have told the merchant's page that none is left, because
    // the browser's history doesn't know layers that the shopper can't dismiss.
    reportWhetherCovered()
    updateInertAndFocus(wasOnTop ? layer.returnFocusTo : undefined)
    unmount()
    element.remove()
  }
}

/**
 * Tells the merchant's page whether something covers this page. On a phone, our floating buttons on that page would
 * cover the layer, so they are hidden meanwhile.
 */
function reportWhetherCovered() {
  if (!isMainWindow()) channel().post('pageCovered', layers.length + coveringViewCount > 0)
}

/** For a view that covers this page without being a layer. Call the returned function when it has closed. */
export function coverPage(): () => void {
  coveringViewCount++
  reportWhetherCovered()
  return () => {
    coveringViewCount--
    reportWhetherCovered()
  }
}

/** For a new screen: gives the element the focus now, or as soon as the last layer has closed. */
export function focusAfterLayersClose(element: HTMLElement) {
  const [lowestLayer] = layers
  if (lowestLayer) lowestLayer.returnFocusTo = element
  else element.focus()
}

/** Whether a layer covers the page. The shopper has to close the layer before using the page. */
export function isPageCovered(): boolean {
  return layers.length > 0
}

/**
 * For the phone's back button: dismisses the top layer, if shoppers may close it. Returns whether a layer was
 * open, because then the button must do nothing else.
 */
export function dismissTopLayer(): boolean {
  const top = topLayer()
  top?.onDismiss?.()
  redraw()
  return top !== undefined
}

/** Dismisses the open layers when the shopper leaves a screen, except those with `outlivesScreen`. */
export function dismissLayersOfScreen() {
  for (const layer of [...layers].reverse()) if (!layer.outlivesScreen) layer.onDismiss?.()
}

/** Dismisses all layers that have `onDismiss`, even those with `outlivesScreen`. */
export function dismissAllLayers() {
  for (const layer of [...layers].reverse()) layer.onDismiss?.()
}

function topLayer(): Layer | undefined {
  return layers.find(layer => layer.staysOnTop) ?? layers[layers.length - 1]
}

/**
 * Makes everything except the top layer inert. The focus goes to `returnTo` if that is usable, or else into
 * the top layer.
 */
function updateInertAndFocus(returnTo?: Element | null) {
  const top = topLayer()
  for (const element of inertElements) element.removeAttribute('inert')
  const siblings = top?.element.parentElement?.children ?? []
  inertElements = ([...siblings] as HTMLElement[]).filter(
    element => element !== top?.element && !element.matches(`[inert], ${NEVER_INERT_SELECTOR}`),
  )
  for (const element of inertElements) element.setAttribute('inert', '')

  // While the shopper uses the merchant's page, a frame must not take the focus away from that page.
  if (!isMainWindow() && !document.hasFocus()) return
  const isReachable = returnTo?.isConnected && !returnTo.closest('[inert]')
  if (isReachable && returnTo !== document.body) focus(returnTo)
  else if (top && !top.element.contains(document.activeElement))
    focus(top.element.querySelector('[data-autofocus]') ?? findContentElement(top))
}

/** The element with the layer's content. It can get the focus, but not by the Tab key. */
function findContentElement(layer: Layer) {
  return layer.element.querySelector('[tabindex="-1"]')
}

function focus(element: Element | null | undefined) {
  ;(element as HTMLElement | null)?.focus({ preventScroll: true })
}

/**
 * Browsers of early 2022 don't support `inert`. There, a covered element can still get the focus, and
 * this function returns the focus to the layer.
 */
function returnFocusToLayer({ target }: FocusEvent) {
  const top = topLayer()
  if (top && (target as Element).closest('[inert]')) focus(findContentElement(top))
}

function onKey(event: KeyboardEvent) {
  if (event.defaultPrevented || event.isComposing) return
  if (event.key === 'Escape') {
    event.preventDefault() // the key would also close a dialog of the site around the layer
    dismissTopLayer()
  }
  if (event.key === 'Tab') keepTabInside(event)
}

/**
 * Tab moves from a layer's last element to its first, and Shift+Tab back. Otherwise the focus would
 * leave the frame for the merchant's page.
 */
function keepTabInside(event: KeyboardEvent) {
  const layer = topLayer()
  if (!layer) return
  const focusable = [
    ...layer.element.querySelectorAll<HTMLInputElement>(FOCUSABLE_SELECTOR),
  ].filter(
    element =>
      element.tabIndex >= 0 &&
      !element.disabled &&
      element.getClientRects().length &&
      !element.closest('[inert]'),
  )
  const first = focusable[0]
  const last = focusable[focusable.length - 1]
  const ends = event.shiftKey ? [first, findContentElement(layer)] : [last]
  if (first && !ends.includes(document.activeElement as HTMLInputElement)) return
  event.preventDefault()
  focus(event.shiftKey ? last : first)
}

function dismissOnOutsideTap(layer: Layer) {
  // The layer's own element is the area around its content. When the shopper selects text and drags out of the
  // content, browsers report a click on this element. That must not close the layer.
  let pressedElement: EventTarget | null = null
  layer.element.addEventListener('pointerdown', event => {
    pressedElement = event.target
  })
  layer.element.addEventListener('click', event => {
    if (event.target === layer.element && pressedElement === layer.element) layer.onDismiss?.()
    redraw()
  })
}
