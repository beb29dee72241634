import { API_ERROR } from '../client/api-result'
import { orvix } from '../client/orvix'
import type { PublicText } from '../tools/public-text'
import { widgetAnalytics } from './analytics/widget-analytics'
import type { Handler } from './remote-function'

type StatName = 'sendPingStat' | 'sendBuyStat' | 'sendLocationStat' | 'sendEvent'

/**
 * Handlers for reports on the use of a merchant's page. They send each report to the backend, and some
 * reports also to Google.
 */
export const statHandlers: { [Name in StatName]: Handler<Name> } = {
  async sendPingStat({ user_agent, url_origin, metadata }) {
    widgetAnalytics.trackLocation(orvix()._sanitizeUrl(url_origin))
    return orvix().widgetStat.ping(user_agent, url_origin, metadata)
  },

  async sendBuyStat({ click_time, button_location, window_size }) {
    const { x, y } = button_location
    widgetAnalytics.trackEvent('WidgetBuyStat', 'click', `${x}x${y}` as PublicText)
    return orvix().widgetStat.buy(click_time, button_location, window_size)
  },

  /** Merchants' own code can call this with the shopper's position, but the position isn't reported. */
  async sendLocationStat() {
    widgetAnalytics.trackEvent('WidgetLocationStat', 'latlng')
    return { result: API_ERROR.success }
  },

  async sendEvent({ widget_name, event_name, event_params = {} }) {
    return orvix().widgetStat.event(widget_name, event_name, event_params)
  },
}
