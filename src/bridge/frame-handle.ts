import { log } from './page/log'
import { createElement } from './page/page-element'
import { pellmoraWidget } from './pellmora-widget'

/** An object that creates a frame with one of our pages, and can load another URL in it. */
export interface FrameHandle {
  id: string
  /** The frame's page can read this text as `window.name`. */
  name?: string
  frame?: HTMLIFrameElement
  /** The element around the frame, which `inject` creates. */
  container?: HTMLElement
  parent?: Element
  /** Adds the frame to the page. It stays hidden, unless `noHide` is set. */
  inject(parent: Element, src: string, noHide?: boolean): void
  /** Loads another URL in the frame. The back button doesn't return to the old URL. */
  updateUrl(url: string): void
}

declare module './pellmora-widget' {
  interface SdkGlobal {
    /** Merchants' own code can create frames with this function. */
    Iframe?: typeof Iframe
  }
}

/** A new frame keeps its first URL for this time. Of all URLs set meanwhile, it then loads only the last. */
const URL_CHANGE_DELAY_MS = 500

/** Prepares a frame. The page gets the frame only when `inject` is called. */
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
      // This runs in a separate task, because the first read of `contentWindow` is slow.
      setTimeout(() => {
        iframes[index] ??= frame.contentWindow as Window
      })
      log(`iframe injected successfully to: ${parent.tagName} with source: ${src}`)
    },
    updateUrl(url) {
      clearTimeout(timer)
      const loadUrl = () => handle.frame?.contentWindow?.location.replace(url)
      timer = setTimeout(loadUrl, createdAt + URL_CHANGE_DELAY_MS - Date.now())
    },
  }
  return handle
}
