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
  /** The hidden screen in which the view was at the last redraw. Kept because `closest` is slow. */
  leftScreen?: Element | null
}

const mountedViews = new Set<MountedView>()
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
 * Draws all views again, like `redraw`, but without blocking the page for long. For a whole new screen, both
 * the drawing and the browser's layout take long. Here they are separate steps, and the browser can react to a
 * tap in between.
 */
export function redrawForNewScreen() {
  runBetweenRepaints(drawAll)
}

/**
 * Custom elements in hidden screens, like hundreds of product tiles, wait until their screen shows again. Then
 * they are drawn together with it, and never show old data: the page, which unhides the screen, was mounted
 * before them and is drawn first.
 */
function drawAll() {
  for (const view of mountedViews) {
    if (view.leftScreen?.classList.contains(LEFT_SCREEN_CLASS)) continue
    view.leftScreen = view.element.closest(`.${LEFT_SCREEN_CLASS}`)
    if (!view.leftScreen) view.draw()
  }
}

/** Shows a view in an element, and draws it again at each redraw. Returns a function that removes it. */
export function mount(view: ComponentType, element: Element): () => void {
  const draw = () => {
    render(createElement(view, null), element)
    detachFromOuterForm(element)
  }
  const mountedView = { draw, element }
  mountedViews.add(mountedView)
  sendMissingInputEvents(element)
  watchTranslators(element)
  draw()
  return () => {
    mountedViews.delete(mountedView)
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
