import { runLater } from './run-later'

// Only the gallery of our views uses these two functions now.

/**
 * Returns a function for the `ref` of an element. It calls back after each picture in the element has loaded,
 * or once if the first picture is there already. `tag` is the pictures' tag, like "img".
 *
 * Don't call this in `render`: Preact calls each new `ref`, so every redraw would wait for the pictures again.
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
