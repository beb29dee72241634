import { pellmoraWidget } from './pellmora-widget'

declare module './pellmora-widget' {
  interface PellmoraWidget {
    /** Called once all scripts of a page are there, with its body or an element for it. */
    pageLoaded?: (element: HTMLElement) => void
  }
}

/** A page's script says here what it does once the page is loaded. */
export function whenPageLoaded(show: (element: HTMLElement) => void) {
  pellmoraWidget.pageLoaded = show
}
