import { type RouteHistory, writeHash } from './route-history'

/**
 * Keeps the route in the hash of a merchant's page, for a widget that is a part of that page and not in a
 * frame. Other widgets use the same hash: in "#/shelf?style=list&EventsLocationHash=5" this widget's route is
 * "/shelf?style=list", and the last parameter belongs to another widget. Links of the merchant, like
 * "#contact", don't change this widget's route, because its routes begin with `start`.
 */
export function createInlineWidgetHistory(ownParams: readonly string[], start = '/'): RouteHistory {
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
