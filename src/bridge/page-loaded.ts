import { pellmoraWidget } from './pellmora-widget'

declare module './pellmora-widget' {
  interface PellmoraWidget {
    /** Called when all scripts of a page have run, with the element in which the page shows. */
    pageLoaded?: (element: HTMLElement) => void
  }
}

/** Sets the function with which a page's script shows the page when all its scripts have run. */
export function whenPageLoaded(show: (element: HTMLElement) => void) {
  pellmoraWidget.pageLoaded = show
}
