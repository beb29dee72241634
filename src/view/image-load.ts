import { runLater } from './run-later'

/*
 * Functions for the `ref` of an element. Create such a function once, and not in `render`: Preact calls
 * each new `ref`, so the element would wait for its pictures again after every drawing.
 */

/**
 * Calls back with the element: at once if the first `tag` in it, like "img", has loaded, and otherwise each
 * time that one loads.
 */
export function onChildLoad(tag: string, callback: (element: Element) => void) {
  return (element: Element | null) => {
    if (!element) return
    // The element's children may be drawn a moment later.
    runLater(0, () => {
      const children = [...element.querySelectorAll(tag)]
      if ((children[0] as HTMLImageElement | undefined)?.complete) return callback(element)
      for (const child of children) child.addEventListener('load', () => callback(element))
    })
  }
}

/** Hides an element until its picture `#loaderImg` has loaded. From then on it is at least as high as that. */
export function showOnImageLoad(element: HTMLElement | null) {
  if (!element) return
  const picture = element.querySelector<HTMLImageElement>('img#loaderImg')
  element.hidden = true
  picture?.addEventListener('load', () => {
    element.hidden = false
    element.style.minHeight = `${picture.height}px`
  })
}
