import { type RouteHistory, writeHash } from './route-history'

/**
 * Keeps the route in the hash of a merchant's page, for a widget that is a part of that page and not in a
 * frame. Other widgets and the merchant's own links, like "#contact", use the same hash. In
 * "#/shelf?style=list&EventsLocationHash=5" the widget's route is "/shelf?style=list", and the last parameter
 * belongs to another widget. The widget ignores what isn't its own, and keeps the parameters of other widgets
 * when it writes its route. `start` is the beginning of all routes of the widget.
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
    write({ route, id }, mode) {
      const { path, others } = read()
      const isMerchantsLink = path && !path.startsWith(start)
      writeHash(
        [isMerchantsLink && mode === 'replace' ? path : route, ...others].join('&'),
        id,
        mode,
      )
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
