import { pellmoraWidget } from './pellmora-widget'

declare module './pellmora-widget' {
  interface SdkGlobal {
    /**
     * A callback that one of our pages sets. It is called when all scripts of the page have run, and draws
     * the page into the given element.
     */
    pageLoaded?: (element: HTMLElement) => void
  }
}

/** Sets the function that draws this page. It is called when all scripts of the page have run. */
export function whenPageLoaded(show: (element: HTMLElement) => void) {
  pellmoraWidget.pageLoaded = show
}
