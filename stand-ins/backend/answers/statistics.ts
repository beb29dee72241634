import type { Handlers } from '../call'

/** Nothing is done with them here; a test finds them among the backend's requests. */
const counted = () => null

export const widgetStat: Handlers['widgetStat'] = {
  ping: counted,
  appPing: counted,
  appError: counted,
  error: counted,
  buy: counted,
  location: counted,
  event: counted,
}
