import { pellmoraWidget } from './pellmora-widget'

declare module './pellmora-widget' {
  interface SdkGlobal {
    /** Draws one of our pages into an element. This is called when all scripts of the page have run. */
    pageLoaded?: (element: HTMLElement) => void
  }
}

export function whenPageLoaded(show: (element: HTMLElement) => void) {
  pellmoraWidget.pageLoaded = show
}
