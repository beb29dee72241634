import type { Handlers } from '../call'

/** Ignores a reported event. Tests find all reports in the backend's `requests`. */
const ignoreReport = () => null

export const statisticsHandlers: Handlers['widgetStat'] = {
  ping: ignoreReport,
  appPing: ignoreReport,
  appError: ignoreReport,
  error: ignoreReport,
  buy: ignoreReport,
  location: ignoreReport,
  event: ignoreReport,
}
