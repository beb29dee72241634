import {
  getSearchParams,
  removeQueryStringParam,
  setSearchParams,
} from '../../bridge/page/page-address'

/**
 * Removes a parameter from the query and the hash of the page's URL, so that a reload ignores the parameter.
 */
export function removeUrlParam(key: string) {
  removeQueryStringParam(key, true)
  const params = getSearchParams()
  if (!params.has(key)) return
  params.delete(key)
  setSearchParams(params.toString(), history.state, { hash: location.hash, replaces: true })
}
