import { pellmoraWidget } from './pellmora-widget'

declare module './pellmora-widget' {
  interface PellmoraWidget {
    /** Called when all scripts of a page have run, with the element in which the page shows. */
    pageLoaded?: (element: HTMLElement) => void
  }
}

/** Sets the function that shows the page. It is called once all scripts of the page have run. */
export function whenPageLoaded(show: (element: HTMLElement) => void) {
  pellmoraWidget.pageLoaded = show
}
