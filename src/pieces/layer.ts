import type { ComponentType } from 'preact'
import { channel } from '../bridge/channel'
import { isMainWindow } from '../bridge/page/main-window'
import { mount, refresh } from '../view/refresh'
import { fitToVisiblePart } from './fit-to-visible-part'

export interface LayerOptions {
  className: string
  /** Asked by Escape, by the phone's back button and by `closesOnOutsideTap`. Without it a layer stays. */
  onDismiss?: () => void
  /** Whether a tap beside its content dismisses the layer. */
  closesOnOutsideTap?: boolean
  /** Tells something that is true wherever the shopper goes meanwhile. */
  outlivesScreen?: boolean
  /** Stays above layers that open later. */
  onTop?: boolean
}

interface Layer extends LayerOptions {
  element: HTMLElement
  /** Where the focus was, and goes back to. */
  cameFrom: Element | null
}

/** Stays usable whatever covers the page: toasts, and suggestions other scripts show for a field. */
const REACHABLE = '.toast-top-center, .pac-container, [role="listbox"]'
const FOCUSABLE = 'a[href], button, input, select, textarea, iframe, [tabindex], [contenteditable]'

const layers: Layer[] = []
let stilled: HTMLElement[] = []

/**
 * Covers the page with a view. The focus goes to its `data-autofocus` element or else to its box,
 * which has the tabindex -1; it stays inside, and returns to where it was. Returns what takes the
 * layer away again.
 *
 * Browsers would act on `autofocus` itself, and complain of it in every frame on a merchant's page.
 */
export function openLayer(view: ComponentType, options: LayerOptions): () => void {
  const element = document.createElement('div')
  element.className = `pm-view pm-layer ${options.className}`
  const layer: Layer = { ...options, element, cameFrom: document.activeElement }
  if (options.closesOnOutsideTap) dismissBeside(layer)
  if (!layers.length) {
    document.addEventListener('keydown', onKey)
    document.addEventListener('focusin', sendBack)
    tellAround(true)
  }
  layers.push(layer)
  document.body.append(element)
  const unmount = mount(view, element)
  fitToVisiblePart(element)
  settle()
  return () => {
    if (!layers.includes(layer)) return
    const hadFocus = layer === topLayer()
    layers.splice(layers.indexOf(layer), 1)
    // Whoever came from here goes back to where this layer came from.
    for (const other of layers)
      if (element.contains(other.cameFrom)) other.cameFrom = layer.cameFrom
    if (!layers.length) {
      document.removeEventListener('keydown', onKey)
      document.removeEventListener('focusin', sendBack)
      tellAround(false)
    }
    settle(hadFocus ? layer.cameFrom : undefined)
    unmount()
    element.remove()
  }
}

/** What the page around this frame has over it makes room. */
function tellAround(isCovered: boolean) {
  if (!isMainWindow()) channel().post('pageCovered', isCovered)
}

/** For a new screen: the focus goes on there, as soon as nothing covers it any more. */
export function focusWhenUncovered(element: HTMLElement) {
  const [lowest] = layers
  if (lowest) lowest.cameFrom = element
  else element.focus()
}

/** Whether something lies over the page, which wants its answer first. */
export function isPageCovered(): boolean {
  return layers.length > 0
}

/**
 * For the phone's back button: closes what lies on top, as far as it may be closed. Tells whether
 * anything covers the page, for then the press is used up.
 */
export function dismissTopLayer(): boolean {
  const top = topLayer()
  top?.onDismiss?.()
  refresh()
  return top !== undefined
}

/** For a screen that gives its place to another one: what was asked over it goes with it. */
export function dismissLayersOfScreen() {
  for (const layer of [...layers].reverse()) if (!layer.outlivesScreen) layer.onDismiss?.()
}

/** For a page that has no screen left. */
export function dismissAllLayers() {
  for (const layer of [...layers].reverse()) layer.onDismiss?.()
}

function topLayer(): Layer | undefined {
  return layers.find(layer => layer.onTop) ?? layers[layers.length - 1]
}

/** Stills everything but the top layer, and puts the focus where it belongs. */
function settle(returnTo?: Element | null) {
  const top = topLayer()
  for (const element of stilled) element.removeAttribute('inert')
  stilled = top
    ? ([...document.body.children] as HTMLElement[]).filter(
        element => element !== top.element && !element.matches(`[inert], ${REACHABLE}`),
      )
    : []
  for (const element of stilled) element.setAttribute('inert', '')

  // A frame must not take the focus from what the shopper does on the merchant's page.
  if (!isMainWindow() && !document.hasFocus()) return
  const isReachable = returnTo?.isConnected && !returnTo.closest('[inert]')
  if (isReachable && returnTo !== document.body) focus(returnTo)
  else if (top && !top.element.contains(document.activeElement))
    focus(top.element.querySelector('[data-autofocus]') ?? boxOf(top))
}

function boxOf(layer: Layer) {
  return layer.element.querySelector('[tabindex="-1"]')
}

function focus(element: Element | null | undefined) {
  ;(element as HTMLElement | null)?.focus({ preventScroll: true })
}

/** Browsers of early 2022 do not know `inert`: there, what is covered could still take the focus. */
function sendBack({ target }: FocusEvent) {
  const top = topLayer()
  if (top && (target as Element).closest('[inert]')) focus(boxOf(top))
}

function onKey(event: KeyboardEvent) {
  if (event.defaultPrevented || event.isComposing) return
  if (event.key === 'Escape') dismissTopLayer()
  if (event.key === 'Tab') stayInside(event)
}

/** From the last element on to the first, and back: inside a frame Tab would leave for the page. */
function stayInside(event: KeyboardEvent) {
  const layer = topLayer()
  if (!layer) return
  const stops = [...layer.element.querySelectorAll<HTMLInputElement>(FOCUSABLE)].filter(
    element =>
      element.tabIndex >= 0 &&
      !element.disabled &&
      element.getClientRects().length &&
      !element.closest('[inert]'),
  )
  const first = stops[0]
  const last = stops[stops.length - 1]
  const ends = event.shiftKey ? [first, boxOf(layer)] : [last]
  if (first && !ends.includes(document.activeElement as HTMLInputElement)) return
  event.preventDefault()
  focus(event.shiftKey ? last : first)
}

function dismissBeside(layer: Layer) {
  // A text selection that began inside and ends beside is no tap beside.
  let pressed: EventTarget | null = null
  layer.element.addEventListener('pointerdown', event => {
    pressed = event.target
  })
  layer.element.addEventListener('click', event => {
    if (event.target === layer.element && pressed === layer.element) layer.onDismiss?.()
    refresh()
  })
}
