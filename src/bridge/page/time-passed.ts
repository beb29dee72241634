import { pellmoraWidget } from '../pellmora-widget'

declare module '../pellmora-widget' {
  interface PellmoraWidget {
    /** When this page's start began, in milliseconds. */
    startUpTime?: number
  }
}

/** Milliseconds since a moment, by default since this page's start. */
export function getTimePassed(start?: number): number {
  return Date.now() - (start || (pellmoraWidget.startUpTime ?? 0))
}
