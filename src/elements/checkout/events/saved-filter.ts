import { withFields } from '../../../bridge/page/kept-routes'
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
  // If another script has stored a list or a text in this entry, the filter can't be added.
  const state = withFields(history.state, { pm_events: filter_params })
  if (state) history.replaceState(state, '')
}
