import { pellmoraWidget } from './pellmora-widget'

declare module './pellmora-widget' {
  interface PellmoraWidget {
    startPage?: () => void
  }
}

/** A page's script says here how its page starts; the page loader does it when it is time. */
export function onPageStart(start: () => void) {
  pellmoraWidget.startPage = start
}
