import { routesIn, withRoutes } from '../../../bridge/page/kept-routes'
import { isRecord } from '../../../tools/same-content'
import { getParamsFromUrl, setLocationHashParam } from '../../services/page-params'
import type { FilterParams } from './event-filter'

/**
 * The filter that was saved in this entry of the browser's history, or else the one in the page's address.
 */
export function savedFilter(): FilterParams {
  return Object(Object(history.state).pm_events ?? getParamsFromUrl().filter_params)
}

/**
 * Saves the filter, so that shoppers who return from an event see the same list. The page's address gets the
 * filter only if it already has a parameter for it. The browser's history always gets it.
 */
export function saveFilter(filter_params: FilterParams) {
  setLocationHashParam('filter_params', { filter_params })
  const { state } = history
  // The same entry can contain the routes of our widgets and data of the merchant's own script. Both stay.
  const routes = routesIn(state)
  // If another script has stored a list or a text there, no filter can be added.
  if (state && !routes && !isRecord(state)) return
  const others = isRecord(state) && state
  history.replaceState(withRoutes(routes, { ...others, pm_events: filter_params }), '')
}
