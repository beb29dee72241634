import { type ComponentType, createElement, options, render } from 'preact'
import { onAnyChange } from '../tools/changes'
import { detachFromOuterForm } from './detach-from-outer-form'
import { keepDrawingAfterFailures } from './keep-drawing-after-failures'
import { inNextFrame } from './next-frame'
import { runBetweenRepaints } from './run-between-repaints'

/** For each mounted view, the function that draws it. */
const drawFunctions = new Set<() => void>()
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

function drawAll() {
  for (const draw of drawFunctions) draw()
}

/** Shows a view in an element, and draws it again at each redraw. Returns a function that removes it. */
export function mount(view: ComponentType, element: Element): () => void {
  const draw = () => {
    render(createElement(view, null), element)
    detachFromOuterForm(element)
  }
  drawFunctions.add(draw)
  draw()
  return () => {
    drawFunctions.delete(draw)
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
