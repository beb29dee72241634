import { basicSettings } from '../../tools/basic-settings'
import { addScript } from '../page/document-head'

/** The pixel's command function. Calls wait in its queue until the pixel's script has loaded. */
interface PixelFunction {
  (...command: unknown[]): void
  /** Handles all commands. The pixel's script sets this function when it has loaded. */
  callMethod?: (...command: unknown[]) => void
  queue: unknown[][]
  push: PixelFunction
  /** Always true, even before the pixel's script has loaded. */
  loaded: boolean
  version: string
}

declare global {
  interface Window {
    dataLayer?: unknown[]
    gtag?: (...command: unknown[]) => void
    fbq?: PixelFunction
    _fbq?: PixelFunction
  }
}

/** Adds Google's tag to the page, unless the page has its own. From then on, `gtag` takes commands. */
export function ensureGoogleTag() {
  if (window.gtag) return
  addScript(basicSettings.googleTagScript)
  window.dataLayer ??= []
  window.gtag = function () {
    // biome-ignore lint/complexity/noArguments: the tag takes commands only in this form
    window.dataLayer?.push(arguments)
  }
  window.gtag('js', new Date())
}

/** Adds Facebook's pixel to the page, unless the page has its own. From then on, `fbq` takes commands. */
export function ensurePixel() {
  if (window.fbq) return
  const pixel = ((...words: unknown[]) => {
    if (pixel.callMethod) pixel.callMethod(...words)
    else pixel.queue.push(words)
  }) as PixelFunction
  Object.assign(pixel, { push: pixel, loaded: true, version: '2.0', queue: [] })
  window.fbq = pixel
  window._fbq ??= pixel
  addScript(basicSettings.pixelScript)
}
