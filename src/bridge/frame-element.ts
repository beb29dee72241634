import { log } from './page/log'
import { createElement } from './page/page-element'
import { pellmoraWidget } from './pellmora-widget'

/** A frame that this window makes, and from then on speaks to. */
export interface FrameElement {
  id: string
  /** What its page reads as `window.name`, also after the element was moved and started anew. */
  name?: string
  frame?: HTMLIFrameElement
  container?: HTMLElement
  parent?: Element
  inject(parent: Element, src: string, noHide?: boolean): void
  /**
   * Shows another address, without an entry in the browser's history. A frame that was made just now
   * does so a moment later; of several addresses in that time the last one counts.
   */
  updateUrl(url: string): void
}

declare module './pellmora-widget' {
  interface PellmoraWidget {
    Iframe?: typeof Iframe
  }
}

/** So long a new frame needs to set itself up, in ms. */
const SET_UP = 500

export function Iframe(id: string): FrameElement {
  let move: ReturnType<typeof setTimeout> | undefined
  let made = 0
  const element: FrameElement = {
    id,
    inject(parent, src, noHide) {
      const frame = createElement('iframe', id)
      frame.allow = 'geolocation'
      if (element.name) frame.name = element.name
      if (!noHide) frame.style.display = 'none'
      frame.src = src
      made = Date.now()
      const container = createElement('div', `${id}-container`)
      container.append(frame)
      parent.append(container)
      Object.assign(element, { frame, container, parent })
      const { iframes, frameElements } = pellmoraWidget
      const place = iframes.push(null as never) - 1
      frameElements[place] = frame
      // A new frame that is asked for its window sets up a blank page first: in a turn of its own.
      setTimeout(() => {
        iframes[place] ??= frame.contentWindow as Window
      })
      log(`iframe injected successfully to: ${parent.tagName} with source: ${src}`)
    },
    updateUrl(url) {
      clearTimeout(move)
      const show = () => element.frame?.contentWindow?.location.replace(url)
      move = setTimeout(show, made + SET_UP - Date.now())
    },
  }
  return element
}
