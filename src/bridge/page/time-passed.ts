import { pellmoraWidget } from '../pellmora-widget'

declare module '../pellmora-widget' {
  interface SdkGlobal {
    /** The moment at which the SDK started on this page, in milliseconds since 1970. */
    startUpTime?: number
  }
}

/** Milliseconds since a given time, by default since the SDK's start. */
export function getTimePassed(start?: number): number {
  return Date.now() - (start || (pellmoraWidget.startUpTime ?? 0))
}
