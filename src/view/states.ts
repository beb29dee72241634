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

/** Lets a change happen (nothing), refuses it (false) or leads it to another state. */
type Guard<Own = AnyStates> = (
  to: VisitOf<Own>,
  from?: VisitOf<Own>,
) => Verdict<Own> | Promise<Verdict<Own>>
type Verdict<Own> = Target<Own> | false | undefined
/** Learns which route has given its place to the new one: the same where the address led there. */
type RouteListener = (replaced?: string) => void
type Listener<Own = AnyStates> = (to: VisitOf<Own>, from?: VisitOf<Own>) => void

interface Move {
  /** Takes the place of the current visit in the history. */
  replace?: boolean
  /** Builds the screen anew, even if it is shown or remembered. */
  reload?: boolean
}

type GoArguments<Own, Name extends keyof Own> =
  object extends GivenParams<Own, Name>
    ? [params?: GivenParams<Own, Name>, move?: Move]
    : [params: GivenParams<Own, Name>, move?: Move]

export interface StatesOptions {
  /** Taken for an address that is no state's, in place of the page's first screen. */
  fallback?: string | (() => string | undefined)
  /** How many left screens stay alive, to be shown again as they were. */
  rememberedScreens?: number
}

/** Guards that lead on more often than this do so for ever. */
const MOST_REDIRECTS = 20

/** A page's states: which one is shown, and how that changes. */
export class States<Own = AnyStates> {
  current?: VisitOf<Own>
  /** Where the shopper has been and, after going back, what lies ahead. */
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
  private onReturn?: () => void

  constructor(table: StateTable<Own>, options: StatesOptions = {}) {
    this.declared = declareStates(table) as typeof this.declared
    this.screens = new Screens(options.rememberedScreens ?? 0)
    this.fallback = options.fallback
  }

  /**
   * Shows the state that the address names, now and whenever somebody else changes it. A page that
   * comes back to a place where it was started looks there anew.
   */
  start(address = hashAddress()): Promise<boolean> {
    if (!this.isStarted) {
      this.isStarted = true
      this.address = address
      address.watch(() => this.arrive())
    }
    return this.arrive()
  }

  /** What may stand after the "?" of an address. */
  get paramsInAddress(): string[] {
    return [...this.declared.values()].flatMap(({ route }) => [...route.query.keys()])
  }

  /** Has a guard asked before every change. */
  addGuard(guard: Guard<Own>) {
    this.guards.push(guard as Guard)
  }

  /** Has a listener told of every change that happened. */
  onStateChange(listener: Listener<Own>) {
    this.listeners.push(listener as Listener)
  }

  /** Has a listener told of every new address, also where only parameters changed in place. */
  onRouteChange(listener: RouteListener) {
    this.routeListeners.push(listener)
  }

  /**
   * Goes to a state, and answers whether it is shown then. Parameters that belong to the states
   * around it stay as they are unless given; its own begin with their defaults.
   */
  go<Name extends keyof Own & string>(
    name: Name,
    ...[params, move = {}]: GoArguments<Own, Name>
  ): Promise<boolean> {
    return this.change(this.visit({ name, params }), move)
  }

  /**
   * Goes to a state as if the page had just opened there: no way leads back from it, and no screen
   * comes back that was left before.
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

  /** Changes parameters of the shown state in place: its views stay, and no guard is asked. */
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

  private async arrive(): Promise<boolean> {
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

  /** Where an address leads that is no state's. What it says before its unknown end still counts. */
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
        this.stay()
        return false
      }
    }
    const { route } = this.address.currentEntry()
    if (isShown && !move.replace) this.stay()
    else this.record(to, move.replace || isSame)
    if (isShown) return true
    this.screens.show(to.steps, move.reload)
    refresh()
    for (const listener of this.listeners) listener(to, from)
    for (const listener of this.routeListeners) listener(move.replace ? route : undefined)
    return true
  }

  /** Takes a visit for the current one, and keeps it in the history. */
  private record(visit: VisitOf<Own>, replace = false) {
    if (!replace) this.stay()
    if (!this.visits.includes(visit)) {
      const { id } = this.address.currentEntry()
      const here = this.visits.findIndex(visit => visit.id === id)
      if (replace && here >= 0) this.visits.splice(here, 1, visit)
      // What others wrote came after the current visit, too.
      else this.visits.splice(this.visits.indexOf(this.current!) + 1, Infinity, visit)
      this.address.write(visit, !replace)
    }
    this.current = visit
  }

  /** The address may have gone on to what is not shown after all: it has to tell the truth again. */
  private stay() {
    const { current } = this
    if (current && current.id !== this.address.currentEntry().id)
      this.record({ ...current, id: Math.random() }, true)
  }
}

/** A guard that fails lets nobody through. */
async function ask(guard: Guard, to: Visit, from?: Visit): Promise<Verdict<AnyStates>> {
  try {
    return await guard(to, from)
  } catch (failure) {
    logBug(failure)
    return false
  }
}
