import { inBackground } from '../tools/in-background'
import { pellmoraWidget } from './pellmora-widget'
import { call } from './remote-function'

declare module './pellmora-widget' {
  interface SdkGlobal {
    stats?: typeof stats
  }
}

/** Reports to the backend how merchants' pages with our widgets are used. */
export const stats = {
  /** Reports that a page with widgets was opened. */
  sendPing(user_agent: string, url_origin: string, metadata?: object) {
    return inBackground(call('sendPingStat', { user_agent, url_origin, metadata }))
  },

  /** Reports a tap on a buy button. */
  sendBuy(
    click_time: number | string | Date,
    button_location: { x: number; y: number },
    window_size: { width: number; height: number },
  ) {
    return inBackground(call('sendBuyStat', { click_time, button_location, window_size }))
  },

  /** Reports the shopper's location. */
  location(lat: number, lng: number) {
    return inBackground(call('sendLocationStat', { lat, lng }))
  },

  sendEvent(widget_name: string, event_name: string, event_params?: object) {
    return inBackground(call('sendEvent', { widget_name, event_name, event_params }))
  },

  trackLoadEvent(widget_name: string) {
    this.sendEvent(widget_name, 'loaded', {
      user_agent: navigator.userAgent,
      url: document.URL,
      hostname: location.hostname,
      referrer: document.referrer,
    })
  },
}

pellmoraWidget.stats ??= stats
