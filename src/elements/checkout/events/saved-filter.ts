import { routesIn, withRoutes } from '../../../bridge/page/kept-routes'
import { isRecord } from '../../../tools/same-content'
import { getParamsFromUrl, setLocationHashParam } from '../../services/page-params'
import type { FilterParams } from './event-filter'

/** How the list was left at this place in the page's history, or how a link wants it. */
export function savedFilter(): FilterParams {
  return Object(Object(history.state).pm_events ?? getParamsFromUrl().filter_params)
}

/** Whoever comes back from an event finds the list as it was, on pages that keep no address for it, too. */
export function saveFilter(filter_params: FilterParams) {
  setLocationHashParam('filter_params', { filter_params })
  const { state } = history
  const routes = routesIn(state)
  // A router's own list or text has no room for it.
  if (state && !routes && !isRecord(state)) return
  const others = isRecord(state) && state
  history.replaceState(withRoutes(routes, { ...others, pm_events: filter_params }), '')
}
