import { definePost, type Operation } from '../operation'

/**
 * Calls that report to the backend how shoppers use our pages. In each request, `_type` names what is reported.
 *
 * Pings and errors are sent without the API key of the merchant's site. So a page can send them before it has
 * received that key.
 */
export const statisticsOperations = {
  ping: withoutSiteKey(
    defineStatistic<(guid: string, userAgent: string, page: string, metadata: object) => unknown>(
      'WidgetPingStat',
      ['user_agent', 'url_origin', 'metadata'],
    ),
  ),
  appPing: withoutSiteKey(
    defineStatistic<
      (
        guid: string,
        appId: string,
        appVersion: string,
        uuid: string | undefined,
        deviceInfo: object,
        pushToken?: string | null,
      ) => unknown
    >('WidgetAppPingStat', ['app_id', 'app_version', 'uuid', 'device_info', 'push_token']),
  ),
  appError: withoutSiteKey(
    defineStatistic<
      (
        guid: string,
        appId: string,
        appVersion: string,
        uuid: string | undefined,
        error: string,
      ) => unknown
    >('WidgetAppErrorStat', ['app_id', 'app_version', 'uuid', 'error']),
  ),
  error: withoutSiteKey(
    defineStatistic<(guid: string, error: string, params: object) => unknown>('WidgetErrorStat', [
      'error',
      'error_params',
    ]),
  ),
  /** Reports a tap on a buy button. */
  buy: defineStatistic<
    (
      guid: string,
      clickTime: number | string | Date,
      buttonLocation: { x: number; y: number },
      windowSize: { width: number; height: number },
    ) => unknown
  >('WidgetBuyStat', ['click_time', 'button_location', 'window_size']),
  location: defineStatistic<(guid: string, lat: number, lng: number) => unknown>(
    'WidgetLocationStat',
    ['lat', 'lng'],
  ),
  event: defineStatistic<
    (guid: string, widgetName: string, eventName: string, params: object) => unknown
  >('WidgetEventStat', ['widget_name', 'event_name', 'event_params']),
}

function defineStatistic<Call extends (guid: string, ...args: never[]) => unknown>(
  type: string,
  args: readonly string[],
): Operation<Call> {
  return definePost('widget_stat.json', ['guid', ...args], { _type: type })
}

function withoutSiteKey<Call extends (...args: never[]) => unknown>(
  operation: Operation<Call>,
): Operation<Call> {
  return { ...operation, withoutSiteKey: true }
}
