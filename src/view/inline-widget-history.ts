import { onStep } from '../bridge/page/on-step'
import { pellmoraWidget } from '../bridge/pellmora-widget'
import { type RouteHistory, writeHash } from './route-history'

/**
 * Keeps an inline widget's route in the hash of the merchant's page. Other widgets use the same hash: in
 * "#/shelf?style=list&EventsLocationHash=5" the route is "/shelf?style=list", and the last parameter belongs to
 * another widget. All routes begin with `start`, so the merchant's own links, like "#contact", are no routes.
 */
export function createInlineWidgetHistory(
  widget: Element,
  ownParams: readonly string[],
  start = '/',
): RouteHistory {
  const { pageHistory } = pellmoraWidget
  pageHistory?.restoreScrollPosition?.(widget)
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
  let shownRoute = read().route
  const { pathname } = location
  return {
    currentEntry,
    write({ route, id }, mode) {
      shownRoute = route
      const { path, others } = read()
      if (mode === 'add') pageHistory?.saveScrollPosition?.(widget)
      const isMerchantsLink = path && !path.startsWith(start)
      writeHash(
        [isMerchantsLink && mode === 'replace' ? path : route, ...others].join('&'),
        id,
        mode,
      )
    },
    go: steps => history.go(steps),
    watch(changed) {
      onStep(() => {
        const { route, id } = currentEntry()
        // A link of the site to this page, without a hash, leads to the first screen.
        const isLinked = location.pathname === pathname && !location.href.includes('#')
        if (!route && !id && !isLinked) return
        // A step back can also close a panel over the same screen. The page then stays where it is.
        const isOtherScreen = route !== shownRoute
        shownRoute = route
        changed()
        if (isOtherScreen) pageHistory?.restoreScrollPosition?.(widget)
      })
    },
  }
}
