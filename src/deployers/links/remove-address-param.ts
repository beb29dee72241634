import {
  getSearchParams,
  removeQueryStringParam,
  setSearchParams,
} from '../../bridge/page/page-address'

/** Takes a parameter out of the page's address, wherever it stands there: a reload does without it. */
export function removeAddressParam(key: string) {
  removeQueryStringParam(key, true)
  const params = getSearchParams()
  if (!params.has(key)) return
  params.delete(key)
  setSearchParams(params.toString(), history.state, { hash: location.hash, replaces: true })
}
