import { routesIn, withRoutes } from '../../../bridge/page/kept-routes'
import { isRecord } from '../../../tools/same-content'
import { getParamsFromUrl, setLocationHashParam } from '../../services/page-params'
import type { EventFilterParams } from './event-filter'

/**
 * The filter that was saved in this entry of the browser's history, or else the filter in the page's URL.
 */
export function getSavedFilter(): EventFilterParams {
  return Object(Object(history.state).pm_events ?? getParamsFromUrl().filter_params)
}

/**
 * Saves the filter in the browser's history, so that shoppers who return from an event see the same list. If
 * the URL's hash has the parameter `filter_params`, that parameter changes as well.
 */
export function saveFilter(filter_params: EventFilterParams) {
  setLocationHashParam('filter_params', { filter_params })
  const { state } = history
  // This history entry can already contain the current screens of our widgets, and data of the merchant's own
  // script. Both stay.
  const routes = routesIn(state)
  // If another script has stored a list or a text in this entry, the filter can't be added.
  if (state && !routes && !isRecord(state)) return
  const others = isRecord(state) && state
  history.replaceState(withRoutes(routes, { ...others, pm_events: filter_params }), '')
}
