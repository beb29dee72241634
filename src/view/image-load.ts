import { runLater } from './run-later'

/*
 * For the `ref` of an element. Make each function once: a new one at every drawing would begin anew.
 */

/** Tells of an element once the first `tag` in it, like "img", has loaded, and when others load. */
export function onChildLoad(tag: string, callback: (element: Element) => void) {
  return (element: Element | null) => {
    if (!element) return
    // What is in the element may be drawn a moment later.
    runLater(0, () => {
      const children = [...element.querySelectorAll(tag)]
      if ((children[0] as HTMLImageElement | undefined)?.complete) return callback(element)
      for (const child of children) child.addEventListener('load', () => callback(element))
    })
  }
}

/** Hides an element until the picture `#loaderImg` in it has loaded. It then stays as high as that. */
export function showOnImageLoad(element: HTMLElement | null) {
  if (!element) return
  const picture = element.querySelector<HTMLImageElement>('img#loaderImg')
  element.hidden = true
  picture?.addEventListener('load', () => {
    element.hidden = false
    element.style.minHeight = `${picture.height}px`
  })
}
