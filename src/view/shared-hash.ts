import { type RouteAddress, writeHash } from './route-address'

/**
 * The hash of a merchant's page. It is the page's own, too, whose links lead to parts of it or to
 * routes that do not begin like ours, and other widgets keep their parameters there, after a "&" each.
 * All that stays, and is no news here.
 */
export function sharedHash(ownParams: readonly string[], start = '/'): RouteAddress {
  const read = () => {
    const [path = '', ...params] = location.hash.slice(1).split(/[?&]/)
    const isOwn = (param: string) => ownParams.includes(param.split('=', 1)[0]!)
    const own = params.filter(isOwn).join('&')
    return {
      path,
      route: path.startsWith(start) ? [path, own].filter(Boolean).join('?') : '',
      others: params.filter(param => !isOwn(param)),
    }
  }
  const here = () => ({ route: read().route, id: history.state?.stateId })
  return {
    currentEntry: here,
    write({ route, id }, adds) {
      const { path, others } = read()
      const isPartOfPage = path && !path.startsWith(start)
      writeHash([isPartOfPage && !adds ? path : route, ...others].join('&'), id, adds)
    },
    go: steps => history.go(steps),
    watch(changed) {
      addEventListener('popstate', () => {
        const { route, id } = here()
        if (route || id) changed()
      })
    },
  }
}
