import { type RouteHistory, writeHash } from './route-history'

/**
 * The hash of a merchant's page, which our page shares with others. In
 * "#/shelf?style=list&EventsLocationHash=5" the route of our page is "/shelf?style=list", and the last
 * parameter belongs to another widget. The merchant's own links use the hash, too, like "#contact". Our page
 * ignores what isn't its own, and keeps the parameters of other widgets when it writes its route. `start` is
 * the beginning of all our routes.
 */
export function createSharedHashHistory(ownParams: readonly string[], start = '/'): RouteHistory {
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
  const currentEntry = () => ({ route: read().route, id: history.state?.stateId })
  return {
    currentEntry,
    write({ route, id }, adds) {
      const { path, others } = read()
      const isMerchantsLink = path && !path.startsWith(start)
      writeHash([isMerchantsLink && !adds ? path : route, ...others].join('&'), id, adds)
    },
    go: steps => history.go(steps),
    watch(changed) {
      addEventListener('popstate', () => {
        const { route, id } = currentEntry()
        if (route || id) changed()
      })
    },
  }
}
