import { type ComponentType, createElement, options, render } from 'preact'
import { onAnyChange } from '../tools/changes'
import { detachFromOuterForm } from './detach-from-outer-form'
import { keepDrawingAfterFailures } from './keep-drawing-after-failures'
import { inNextFrame } from './next-frame'
import { runBetweenRepaints } from './run-between-repaints'
import { sendMissingInputEvents } from './send-missing-input-events'
import { watchTranslators } from './watch-translators'

interface MountedView {
  draw(): void
  element: Element
  /** The screen around this view, if the shopper had left it at the last redraw. Kept because `closest` is slow. */
  leftScreen?: Element | null
  isOutOfSight?: boolean
}

const mountedViews = new Set<MountedView>()
/** Views out of sight that have to be drawn again. */
const outdatedViews = new Set<MountedView>()
const watchedViews = new Map<Element, MountedView>()
let sightObserver: IntersectionObserver | undefined
let outdatedTimer: ReturnType<typeof setTimeout> | undefined
/** Views out of sight are drawn once the page has not changed for this time, in pieces of `PIECE_MS`. */
const PAUSE_MS = 200
const PIECE_MS = 5
/** The class of screens that the shopper has left, and that stay on the page, hidden. */
export const LEFT_SCREEN_CLASS = 'pm-left-screen'
let isPending = false

/**
 * Draws all views of the page again in the next animation frame. This happens by itself after an event in a
 * view, a call between windows, an answer of the backend, and a timer of `runLater`. After any other change,
 * call this function.
 */
export function redraw() {
  if (isPending) return
  isPending = true
  inNextFrame(() => {
    isPending = false
    drawAll()
  })
}

/**
 * Like `redraw`, but this element isn't drawn later if it is out of sight: merchants' scripts change an element,
 * and read its content after the next frame.
 */
export function redrawElement(element: Element) {
  const view = watchedViews.get(element)
  if (view) view.isOutOfSight = false
  redraw()
}

/**
 * Draws all views again, like `redraw`, but without blocking the page for long. For a whole new screen, both
 * the drawing and the browser's layout take long. Here they are separate steps, and the browser can react to a
 * tap in between.
 */
export function redrawForNewScreen() {
  runBetweenRepaints(drawAll)
}

/**
 * Custom elements in hidden screens, like hundreds of product tiles, wait until their screen shows again. Then
 * they are drawn in the same loop, and never show old data: views are drawn in the order in which they were mounted,
 * and so the page, which shows the screen again, comes first.
 */
function drawAll() {
  for (const view of mountedViews) {
    if (view.leftScreen?.classList.contains(LEFT_SCREEN_CLASS)) continue
    view.leftScreen = view.element.closest(`.${LEFT_SCREEN_CLASS}`)
    if (view.leftScreen) continue
    if (view.isOutOfSight) outdatedViews.add(view)
    else view.draw()
  }
  clearTimeout(outdatedTimer)
  if (outdatedViews.size) outdatedTimer = setTimeout(drawOutdated, PAUSE_MS)
}

/** Draws the views out of sight, in pieces, so that the browser can react to a tap in between. */
function drawOutdated() {
  const end = performance.now() + PIECE_MS
  for (const view of outdatedViews) {
    outdatedViews.delete(view)
    view.draw()
    if (performance.now() > end) break
  }
  if (outdatedViews.size) outdatedTimer = setTimeout(drawOutdated)
}

/**
 * Lets a view wait at redraws while it is out of sight: a list can have thousands of tiles, and a tap has to
 * show its effect at once.
 */
function watchSight(view: MountedView) {
  // Tiles are drawn before the shopper has scrolled to them.
  sightObserver ??= new IntersectionObserver(noteSight, { rootMargin: '100%' })
  watchedViews.set(view.element, view)
  sightObserver.observe(view.element)
}

function noteSight(entries: IntersectionObserverEntry[]) {
  for (const { target, isIntersecting, boundingClientRect } of entries) {
    const view = watchedViews.get(target)
    if (!view) continue
    // An element without a size may show something elsewhere, like a pop-up.
    view.isOutOfSight = !isIntersecting && boundingClientRect.height > 0
    if (!view.isOutOfSight && outdatedViews.delete(view)) view.draw()
  }
}

/**
 * Shows a view in an element, and draws it again at each redraw. With `waitsOutOfSight`, a view that the shopper
 * can't see is drawn a little later. Returns a function that removes the view.
 */
export function mount(view: ComponentType, element: Element, waitsOutOfSight = false): () => void {
  const draw = () => {
    render(createElement(view, null), element)
    detachFromOuterForm(element)
  }
  const mountedView: MountedView = { draw, element }
  mountedViews.add(mountedView)
  sendMissingInputEvents(element)
  watchTranslators(element)
  draw()
  if (waitsOutOfSight) watchSight(mountedView)
  return () => {
    if (watchedViews.delete(element)) sightObserver?.unobserve(element)
    mountedViews.delete(mountedView)
    outdatedViews.delete(mountedView)
    render(null, element)
  }
}

keepDrawingAfterFailures()
onAnyChange(redraw)
// Some texts change with the time: after a night in a background tab, a page would still say that a store is open.
globalThis.document?.addEventListener('visibilitychange', redraw)
options.event = event => {
  // A page loads dozens of pictures, and isn't drawn again after each. A view that changes when its picture has
  // loaded draws itself, with `forceUpdate`.
  if (event.type !== 'load') redraw()
  return event
}
