import { logBug } from '../tools/bugs'
import { latestOnly } from '../tools/latest-only'
import { sameContent } from '../tools/same-content'
import { type DeclaredState, declareStates, type Visit } from './declared-state'
import { refresh } from './refresh'
import { hashAddress, memoryAddress, type RouteAddress } from './route-address'
import { Screens } from './screens'
import type {
  AnyStates,
  ChangedParams,
  GivenParams,
  StateTable,
  Target,
  VisitOf,
} from './state-params'

/** Allows a change (undefined), refuses it (false), or returns the state to show instead. */
type Guard<Own = AnyStates> = (
  to: VisitOf<Own>,
  from?: VisitOf<Own>,
) => Verdict<Own> | Promise<Verdict<Own>>
type Verdict<Own> = Target<Own> | false | undefined
/**
 * Called after each change of the route. `replaced` is the route that was in the address before, if the
 * new one took its place; both are the same if the change began in the address.
 */
type RouteListener = (replaced?: string) => void
type Listener<Own = AnyStates> = (to: VisitOf<Own>, from?: VisitOf<Own>) => void

interface Move {
  /** Replaces the current entry in the history, instead of adding one. */
  replace?: boolean
  /** Builds the screen again, even if it is on the page, shown or hidden. */
  reload?: boolean
}

type GoArguments<Own, Name extends keyof Own> =
  object extends GivenParams<Own, Name>
    ? [params?: GivenParams<Own, Name>, move?: Move]
    : [params: GivenParams<Own, Name>, move?: Move]

export interface StatesOptions {
  /**
   * The route to show if the address belongs to no state. Without a fallback the page's first screen shows.
   */
  fallback?: string | (() => string | undefined)
  /** How many screens stay on the page, hidden, after the shopper has left them. */
  rememberedScreens?: number
}

/**
 * A change with more redirects than this is stopped: its guards would redirect to each other without end.
 */
const MOST_REDIRECTS = 20

/**
 * The states of a page, of which one is shown, with the states around it. Each change goes through the
 * guards, and then to the screens, the address and the listeners.
 */
export class States<Own = AnyStates> {
  current?: VisitOf<Own>
  /** The visits in the browser's history; after going back, also those after the current one. */
  readonly visits: VisitOf<Own>[] = []
  readonly screens: Screens
  private readonly declared: Map<string, DeclaredState<keyof Own & string>>
  private readonly guards: Guard[] = []
  private readonly listeners: Listener[] = []
  private readonly routeListeners: RouteListener[] = []
  private readonly changes = latestOnly()
  private address: RouteAddress = memoryAddress()
  private readonly fallback?: StatesOptions['fallback']
  private isStarted = false
  /** Set while `restartAt` goes back to the first visit, which isn't shown then. */
  private onReturn?: () => void

  constructor(table: StateTable<Own>, options: StatesOptions = {}) {
    this.declared = declareStates(table) as typeof this.declared
    this.screens = new Screens(options.rememberedScreens ?? 0)
    this.fallback = options.fallback
  }

  /**
   * Shows the state that the address names, now and whenever others change the address. If a merchant's
   * router removes our page and shows it again, a second call reads the address again.
   */
  start(address = hashAddress()): Promise<boolean> {
    if (!this.isStarted) {
      this.isStarted = true
      this.address = address
      address.watch(() => this.follow())
    }
    return this.follow()
  }

  /** The names of all parameters that can be after the "?" of an address. */
  get paramsInAddress(): string[] {
    return [...this.declared.values()].flatMap(({ route }) => [...route.query.keys()])
  }

  /** Adds a guard, which is asked before every change. */
  addGuard(guard: Guard<Own>) {
    this.guards.push(guard as Guard)
  }

  /** Adds a listener, which is called after every change of the state. */
  onStateChange(listener: Listener<Own>) {
    this.listeners.push(listener as Listener)
  }

  /** Adds a listener, which is called for every new route, also after `updateParams`. */
  onRouteChange(listener: RouteListener) {
    this.routeListeners.push(listener)
  }

  /**
   * Shows a state, and answers whether the guards allowed that. Without other values in `params`, the
   * parameters of the states around it stay as they are, and its own get their defaults.
   */
  go<Name extends keyof Own & string>(
    name: Name,
    ...[params, move = {}]: GoArguments<Own, Name>
  ): Promise<boolean> {
    return this.change(this.visit({ name, params }), move)
  }

  /**
   * Shows a state as if the page had just been opened there: the shopper can't go back from it, and all
   * hidden screens are removed.
   */
  async restartAt<Name extends keyof Own & string>(name: Name): Promise<boolean> {
    const steps = this.visits.indexOf(this.current!)
    if (steps > 0)
      await new Promise<void>(resolve => {
        this.onReturn = resolve
        this.back(steps)
      })
    this.visits.length = 0
    const isShown = await this.change(this.visit({ name }), { replace: true, reload: true })
    this.screens.removeHidden()
    return isShown
  }

  back(steps = 1) {
    this.address.go(-steps)
  }

  /** Changes parameters of the shown state. Its views stay, and no guard is asked. */
  updateParams(params: ChangedParams<Own>) {
    const { current } = this
    const amended =
      current && this.visit({ name: current.name, params: { ...current.params, ...params } })
    if (!amended) return
    this.record(amended, true)
    this.screens.updateParams(amended.steps)
    refresh()
    for (const listener of this.routeListeners) listener(current.route)
  }

  /** Shows the state that the address names now. */
  private async follow(): Promise<boolean> {
    const { onReturn } = this
    this.onReturn = undefined
    if (onReturn) {
      onReturn()
      return false
    }
    const { route, id } = this.address.currentEntry()
    const known = this.visits.find(visit => visit.id === id)
    const { fallback } = this
    const otherwise = typeof fallback === 'function' ? fallback() : fallback
    const to = known ?? this.read(route) ?? this.read(otherwise) ?? this.firstScreen(route)
    return this.change(to, { replace: true })
  }

  private read(address?: string): VisitOf<Own> | undefined {
    if (address === undefined) return undefined
    for (const state of this.declared.values()) {
      const visit = state.read(address)
      if (visit) return visit
    }
    return undefined
  }

  /**
   * The page's first state that has no others inside it, for an address that belongs to no state. The
   * parameters before the unknown end of that address still count, like the store's id.
   */
  private firstScreen(address: string): VisitOf<Own> | undefined {
    const first = [...this.declared.values()].find(({ hasInnerStates }) => !hasInnerStates)
    return first?.visit(first.route.readMatchingStart(address), this.current)
  }

  private visit({ name, params = {} }: Target<AnyStates>): VisitOf<Own> | undefined {
    const state = this.declared.get(name)
    if (!state) console.error(`There is no state "${name}".`)
    return state?.visit(params, this.current)
  }

  private async change(to: VisitOf<Own> | undefined, move: Move, redirects = 0): Promise<boolean> {
    if (!to) return false
    const isLatest = this.changes()
    const from = this.current
    const isSame = to.name === from?.name && sameContent(to.params, from.params)
    const isShown = isSame && !move.reload
    for (const guard of isShown ? [] : this.guards) {
      const verdict = await ask(guard, to, from)
      if (!isLatest()) return false
      if (verdict && redirects < MOST_REDIRECTS)
        return this.change(this.visit(verdict), { replace: move.replace }, redirects + 1)
      if (verdict) console.error(`"${to.name}" and "${verdict.name}" lead to each other.`)
      if (verdict !== undefined) {
        this.restore()
        return false
      }
    }
    const { route } = this.address.currentEntry()
    if (isShown && !move.replace) this.restore()
    else this.record(to, move.replace || isSame)
    if (isShown) return true
    this.screens.show(to.steps, move.reload)
    refresh()
    for (const listener of this.listeners) listener(to, from)
    for (const listener of this.routeListeners) listener(move.replace ? route : undefined)
    return true
  }

  /** Makes a visit the current one, and writes it to the address unless it is there already. */
  private record(visit: VisitOf<Own>, replace = false) {
    if (!replace) this.restore()
    if (!this.visits.includes(visit)) {
      const { id } = this.address.currentEntry()
      const here = this.visits.findIndex(visit => visit.id === id)
      if (replace && here >= 0) this.visits.splice(here, 1, visit)
      // An entry that others wrote, like a link on the page, also comes after the current visit.
      else this.visits.splice(this.visits.indexOf(this.current!) + 1, Infinity, visit)
      this.address.write(visit, !replace)
    }
    this.current = visit
  }

  /**
   * Writes the shown state to the address again. Going back changes the address before the guards are
   * asked, and they may refuse.
   */
  private restore() {
    const { current } = this
    if (current && current.id !== this.address.currentEntry().id)
      this.record({ ...current, id: Math.random() }, true)
  }
}

/** Asks a guard. If it fails, the change is refused. */
async function ask(guard: Guard, to: Visit, from?: Visit): Promise<Verdict<AnyStates>> {
  try {
    return await guard(to, from)
  } catch (failure) {
    logBug(failure)
    return false
  }
}
