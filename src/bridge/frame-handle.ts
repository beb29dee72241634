import { log } from './page/log'
import { createElement } from './page/page-element'
import { pellmoraWidget } from './pellmora-widget'

/** An object that creates and holds a frame. As soon as the frame is in the page, it gets our messages. */
export interface FrameHandle {
  id: string
  /** The frame's page reads this text as `window.name`, even after it has loaded again. */
  name?: string
  frame?: HTMLIFrameElement
  /** The element around the frame, which `inject` creates. */
  container?: HTMLElement
  parent?: Element
  /** Adds the frame to the page. It stays hidden, unless `noHide` is set. */
  inject(parent: Element, src: string, noHide?: boolean): void
  /**
   * Loads another address without an entry in the browser's history. A new frame waits for half a
   * second before that. If the frame gets several addresses in this time, it loads only the last.
   */
  updateUrl(url: string): void
}

declare module './pellmora-widget' {
  interface SdkGlobal {
    /** Merchants' own code can create frames with this function, too. */
    Iframe?: typeof Iframe
  }
}

/** How long a new frame needs before it can load another address. */
const SETUP_MS = 500

/** Creates the object for a frame. Its method `inject` then creates the frame itself. */
export function Iframe(id: string): FrameHandle {
  let timer: ReturnType<typeof setTimeout> | undefined
  let createdAt = 0
  const handle: FrameHandle = {
    id,
    inject(parent, src, noHide) {
      const frame = createElement('iframe', id)
      frame.allow = 'geolocation'
      if (handle.name) frame.name = handle.name
      if (!noHide) frame.style.display = 'none'
      frame.src = src
      createdAt = Date.now()
      const container = createElement('div', `${id}-container`)
      container.append(frame)
      parent.append(container)
      Object.assign(handle, { frame, container, parent })
      const { iframes, frameElements } = pellmoraWidget
      const index = iframes.push(null as never) - 1
      frameElements[index] = frame
      // Reading `contentWindow` makes the browser set up a blank page. That is slow, so it is done in a
      // task of its own.
      setTimeout(() => {
        iframes[index] ??= frame.contentWindow as Window
      })
      log(`iframe injected successfully to: ${parent.tagName} with source: ${src}`)
    },
    updateUrl(url) {
      clearTimeout(timer)
      const loadUrl = () => handle.frame?.contentWindow?.location.replace(url)
      timer = setTimeout(loadUrl, createdAt + SETUP_MS - Date.now())
    },
  }
  return handle
}
