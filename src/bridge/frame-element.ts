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
   * Shows another address, a moment later, without an entry in the browser's history. Of several in
   * that time the last one counts.
   */
  updateUrl(url: string): void
}

declare module './pellmora-widget' {
  interface PellmoraWidget {
    Iframe?: typeof Iframe
  }
}

export function Iframe(id: string): FrameElement {
  let move: ReturnType<typeof setTimeout> | undefined
  const element: FrameElement = {
    id,
    inject(parent, src, noHide) {
      const frame = createElement('iframe', id)
      frame.allow = 'geolocation'
      if (element.name) frame.name = element.name
      if (!noHide) frame.style.display = 'none'
      frame.src = src
      const container = createElement('div', `${id}-container`)
      container.append(frame)
      parent.append(container)
      Object.assign(element, { frame, container, parent })
      const { iframes, frameElements } = pellmoraWidget
      frameElements[iframes.length] = frame
      iframes.push(frame.contentWindow as Window)
      log(`iframe injected successfully to: ${parent.tagName} with source: ${src}`)
    },
    updateUrl(url) {
      clearTimeout(move)
      // A frame that was made just now needs the time to set itself up.
      move = setTimeout(() => element.frame?.contentWindow?.location.replace(url), 500)
    },
  }
  return element
}
