import { runLater } from './run-later'

/*
 * Functions for the `ref` of an element. Create such a function once, and not in `render`: Preact calls
 * each new `ref`, so the element would wait for its pictures again after every drawing.
 */

/**
 * Returns a function for the `ref` of an element. It calls back with the element when a picture in the element
 * has loaded. `tag` is the picture's tag, like "img". If the first picture has loaded already, there is one
 * call, and otherwise a call after each picture.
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

/**
 * Hides an element until its picture `#loaderImg` has loaded. From then on the element is at least as high as
 * the picture.
 */
export function showOnImageLoad(element: HTMLElement | null) {
  if (!element) return
  const picture = element.querySelector<HTMLImageElement>('img#loaderImg')
  element.hidden = true
  picture?.addEventListener('load', () => {
    element.hidden = false
    element.style.minHeight = `${picture.height}px`
  })
}
