/*
 * The router of a page finds the screen for a URL, and shows that screen. For example, a page has two
 * screens, "store" and "store.product":
 *
 *     /store/7               shows the store
 *     /store/7/product/12    shows the store, and a product inside the store's view
 *
 * This folder uses these words:
 *
 * - A *state* is the definition of a screen: its name, its URL, its parameters and its view.
 * - "store" is the *outer state* of "store.product", and "store.product" is an *inner state* of "store".
 * - A *route* names a screen and its parameters, like "/store/7/product/12". It is usually in the URL's hash.
 * - A *history entry* says which state the shopper has opened, and with which parameters: the ids 7 and 12.
 * - A *screen* is what a state has drawn on the page. After the shopper has left a screen, it can stay on the
 *   page, hidden, to show again as it was.
 */

import { logBug } from '../tools/bugs'
import { LatestOnly } from '../tools/latest-only'
import { sameContent } from '../tools/same-content'
import { redraw } from './redraw'
import { createHashHistory, createMemoryHistory, type RouteHistory } from './route-history'
import { Screens } from './screens'
import { type HistoryEntry, type StateWithOuterStates, statesByName } from './state'
import type {
  AnyParamsByState,
  HistoryEntryOf,
  ParamsToOpen,
  ParamsToUpdate,
  Redirect,
  StateTable,
} from './state-params'

/**
 * Called before another screen shows. Returns undefined to allow this, false to forbid it, or the state of a
 * screen to show instead.
 */
type Guard<ParamsByState = AnyParamsByState> = (
  to: HistoryEntryOf<ParamsByState>,
  from?: HistoryEntryOf<ParamsByState>,
) => Verdict<ParamsByState> | Promise<Verdict<ParamsByState>>
type Verdict<ParamsByState> = Redirect<ParamsByState> | false | undefined
/**
 * Called after each change of the route, also by `updateParams`. `replacedRoute` is the route that the current
 * history entry had before. It is undefined if the entry is new.
 */
type RouteListener = (replacedRoute?: string) => void
/** Called each time the router has opened another screen. */
type StateListener<ParamsByState = AnyParamsByState> = (
  to: HistoryEntryOf<ParamsByState>,
  from?: HistoryEntryOf<ParamsByState>,
) => void

interface GoOptions {
  /**
   * Replaces the current entry in the history, instead of adding one. With `all`, the shopper can't go back to the
   * earlier screens of a frame either.
   */
  replace?: boolean | 'all'
  /** Builds the screen again, even if it is on the page, shown or hidden. */
  reload?: boolean
}

/**
 * The arguments of `Router.go`, except the first. `params` can be left out if the screen needs no parameters.
 */
type GoArguments<ParamsByState, Name extends keyof ParamsByState> =
  object extends ParamsToOpen<ParamsByState, Name>
    ? [params?: ParamsToOpen<ParamsByState, Name>, options?: GoOptions]
    : [params: ParamsToOpen<ParamsByState, Name>, options?: GoOptions]

export interface RouterOptions {
  /** The route to show if the URL belongs to no state. By default the first state without inner states shows. */
  fallback?: string | (() => string | undefined)
  /** How many screens stay on the page, hidden, after the shopper has left them. */
  maxHiddenScreens?: number
}

/** After so many redirects the router gives up, because the guards would redirect to each other for ever. */
const MAX_REDIRECTS = 20

/**
 * Shows the screen to which the shopper goes. Before that, the router asks the guards, which can forbid or
 * redirect this. Afterwards it calls the listeners.
 */
export class Router<ParamsByState = AnyParamsByState> {
  current?: HistoryEntryOf<ParamsByState>
  /** The opened states, the oldest first. After going back, the states after `current` are still in this list. */
  readonly historyEntries: HistoryEntryOf<ParamsByState>[] = []
  readonly screens: Screens
  private readonly stateByName: Map<string, StateWithOuterStates<keyof ParamsByState & string>>
  private readonly guards: Guard[] = []
  private readonly stateListeners: StateListener[] = []
  private readonly routeListeners: RouteListener[] = []
  private readonly latestChange = new LatestOnly()
  private history: RouteHistory = createMemoryHistory()
  private readonly fallback?: RouterOptions['fallback']
  private isStarted = false
  /**
   * Set while `restartAt` goes back in the history. When the URL has changed, `showStateForUrl` calls this
   * function and shows no screen.
   */
  private onWentBack?: () => void

  constructor(table: StateTable<ParamsByState>, options: RouterOptions = {}) {
    this.stateByName = statesByName(table) as typeof this.stateByName
    this.screens = new Screens(options.maxHiddenScreens ?? 0)
    this.fallback = options.fallback
  }

  /**
   * Shows the screen for the URL, now and after each change of the URL by the back button, a link or another
   * script. If a merchant's router removes our page and shows it again, call this again.
   */
  start(history = createHashHistory()): Promise<boolean> {
    if (!this.isStarted) {
      this.isStarted = true
      this.history = history
      history.watch(() => this.showStateForUrl())
    }
    return this.showStateForUrl()
  }

  /** The names of all parameters that can be after the "?" of a route. */
  get queryParamNames(): string[] {
    return [...this.stateByName.values()].flatMap(({ pattern }) => [
      ...pattern.isJsonByQueryParam.keys(),
    ])
  }

  addGuard(guard: Guard<ParamsByState>) {
    this.guards.push(guard as Guard)
  }

  onStateChange(listener: StateListener<ParamsByState>) {
    this.stateListeners.push(listener as StateListener)
  }

  onRouteChange(listener: RouteListener) {
    this.routeListeners.push(listener)
  }

  /**
   * Shows a screen. Returns false if a guard forbids that, or if another screen is requested meanwhile.
   * `params` can leave out parameters: inside a store, for example, the store's own parameters stay the same.
   */
  go<Name extends keyof ParamsByState & string>(
    name: Name,
    ...[params, options = {}]: GoArguments<ParamsByState, Name>
  ): Promise<boolean> {
    return this.showIfAllowed(this.createEntry({ name, params }), options)
  }

  /**
   * Shows a state as if the page had just been opened there: the shopper can't go back from it, and all
   * hidden screens are removed.
   */
  async restartAt<Name extends keyof ParamsByState & string>(name: Name): Promise<boolean> {
    const steps = this.historyEntries.indexOf(this.current!)
    if (steps > 0)
      await new Promise<void>(resolve => {
        this.onWentBack = resolve
        this.back(steps)
      })
    this.historyEntries.length = 0
    const isShown = await this.showIfAllowed(this.createEntry({ name }), {
      replace: true,
      reload: true,
    })
    this.screens.removeHidden()
    return isShown
  }

  /** Goes back to a state if the shopper has come from there. Otherwise opens the state. */
  async returnTo<Name extends keyof ParamsByState & string>(
    name: Name,
    ...args: GoArguments<ParamsByState, Name>
  ) {
    const { historyEntries, current } = this
    const isPrevious = historyEntries[historyEntries.indexOf(current!) - 1]?.name === name
    if (!isPrevious || this.history.go(-1) === false) await this.go(name, ...args)
  }

  back(steps = 1) {
    this.history.go(-steps)
  }

  /** Changes parameters of the shown state. Its views stay, and no guard is asked. */
  updateParams(params: ParamsToUpdate<ParamsByState>) {
    const { current } = this
    const amended =
      current && this.createEntry({ name: current.name, params: { ...current.params, ...params } })
    if (!amended) return
    this.setCurrent(amended, true)
    this.screens.updateParams(amended.nestedStates)
    redraw()
    for (const listener of this.routeListeners) listener(current.route)
  }

  private async showStateForUrl(): Promise<boolean> {
    const { onWentBack } = this
    this.onWentBack = undefined
    if (onWentBack) {
      onWentBack()
      return false
    }
    const { route, id } = this.history.currentEntry()
    const known = this.historyEntries.find(entry => entry.id === id)
    const { fallback } = this
    const fallbackRoute = typeof fallback === 'function' ? fallback() : fallback
    const to =
      known ??
      this.createEntryForRoute(route) ??
      this.createEntryForRoute(fallbackRoute) ??
      this.createDefaultEntry(route)
    return this.showIfAllowed(to, { replace: true })
  }

  /** The history entry for a route, or undefined if the route belongs to no state. */
  private createEntryForRoute(route?: string): HistoryEntryOf<ParamsByState> | undefined {
    if (route === undefined) return undefined
    for (const state of this.stateByName.values()) {
      const entry = state.createEntryForRoute(route)
      if (entry) return entry
    }
    return undefined
  }

  /**
   * For a route that belongs to no state, returns an entry for the page's first state without inner states.
   * From the route "/store/9/nowhere", this entry still gets the store's id, 9.
   */
  private createDefaultEntry(route: string): HistoryEntryOf<ParamsByState> | undefined {
    const first = [...this.stateByName.values()].find(({ hasInnerStates }) => !hasInnerStates)
    return first?.createEntry(first.pattern.readParamsUntilMismatch(route), this.current)
  }

  private createEntry({
    name,
    params = {},
  }: Redirect<AnyParamsByState>): HistoryEntryOf<ParamsByState> | undefined {
    const state = this.stateByName.get(name)
    if (!state) console.error(`There is no state "${name}".`)
    return state?.createEntry(params, this.current)
  }

  private async showIfAllowed(
    to: HistoryEntryOf<ParamsByState> | undefined,
    options: GoOptions,
    redirects = 0,
  ): Promise<boolean> {
    if (!to) return false
    const isLatest = this.latestChange.start()
    const from = this.current
    const isSame = to.name === from?.name && sameContent(to.params, from.params)
    const isShown = isSame && !options.reload
    for (const guard of isShown ? [] : this.guards) {
      const verdict = await askGuard(guard, to, from)
      if (!isLatest()) return false
      if (verdict && redirects < MAX_REDIRECTS)
        return this.showIfAllowed(
          this.createEntry(verdict),
          { replace: options.replace },
          redirects + 1,
        )
      if (verdict) console.error(`"${to.name}" and "${verdict.name}" lead to each other.`)
      if (verdict !== undefined) {
        this.restoreRoute()
        return false
      }
    }
    const { route } = this.history.currentEntry()
    if (isShown && !options.replace) this.restoreRoute()
    else this.setCurrent(to, options.replace || isSame)
    if (isShown) return true
    this.screens.show(to.nestedStates, options.reload)
    redraw()
    for (const listener of this.stateListeners) listener(to, from)
    for (const listener of this.routeListeners) listener(options.replace ? route : undefined)
    return true
  }

  /** Makes a history entry the current one. If the entry is new, its route is also written to the URL. */
  private setCurrent(entry: HistoryEntryOf<ParamsByState>, replace: GoOptions['replace'] = false) {
    if (!replace) this.restoreRoute()
    if (!this.historyEntries.includes(entry)) {
      const { id } = this.history.currentEntry()
      const index = this.historyEntries.findIndex(other => other.id === id)
      if (replace && index >= 0) this.historyEntries.splice(index, 1, entry)
      // A new entry comes after the current entry, and replaces all later entries.
      else
        this.historyEntries.splice(this.historyEntries.indexOf(this.current!) + 1, Infinity, entry)
      const mode = replace ? 'replace' : 'add'
      this.history.write(entry, replace === 'all' ? 'replaceAll' : mode)
    }
    this.current = entry
  }

  /**
   * Writes the route of the shown screen to the URL again. The back button changes the URL before the guards
   * are asked, and they may forbid the other screen.
   */
  private restoreRoute() {
    const { current } = this
    if (current && current.id !== this.history.currentEntry().id)
      this.setCurrent({ ...current, id: Math.random() }, true)
  }
}

/** Asks a guard. If the guard throws an error, the state doesn't show. */
async function askGuard(
  guard: Guard,
  to: HistoryEntry,
  from?: HistoryEntry,
): Promise<Verdict<AnyParamsByState>> {
  try {
    return await guard(to, from)
  } catch (failure) {
    logBug(failure)
    return false
  }
}
