import { type ComponentType, createElement, options, render } from 'preact'
import { onChange } from '../tools/changes'
import { betweenFrames } from './between-frames'
import { detachFromOuterForm } from './detach-from-outer-form'
import { keepDrawingAfterFailures } from './keep-drawing-after-failures'
import { inNextFrame } from './next-frame'

const roots = new Set<() => void>()
let pending = false

/**
 * Shows the state as it is now, in the next frame. View events, answers and `runLater` call it by
 * themselves; only code that changes something at another moment has to.
 */
export function refresh() {
  if (pending) return
  pending = true
  inNextFrame(() => {
    pending = false
    drawAll()
  })
}

/**
 * For what a page shows for the first time, which takes long: drawn between two frames, it is laid out
 * in the next one, and the page answers before that.
 */
export function refreshBetweenFrames() {
  betweenFrames(drawAll)
}

function drawAll() {
  for (const draw of roots) draw()
}

/** Shows a view in an element, from now on and as it changes. Returns what takes it off again. */
export function mount(view: ComponentType, element: Element): () => void {
  const draw = () => {
    render(createElement(view, null), element)
    detachFromOuterForm(element)
  }
  roots.add(draw)
  draw()
  return () => {
    roots.delete(draw)
    render(null, element)
  }
}

keepDrawingAfterFailures()
onChange(refresh)
options.event = event => {
  // Pictures come by the dozen: what shows one draws itself.
  if (event.type !== 'load') refresh()
  return event
}
