import { latest } from '../tools/latest'
import { sameContent } from '../tools/same-content'
import { type Address, hashAddress } from './address'
import { type DeclaredState, declareStates, type State, type Visit } from './declared-state'
import { refresh } from './refresh'
import type { Params } from './route'
import { Screens } from './screens'

export interface Target {
  name: string
  params?: Params
}

/** Lets a change happen (nothing), refuses it (false) or leads it to another state. */
export type Guard = (to: Visit, from?: Visit) => Verdict | Promise<Verdict>
type Verdict = Target | false | undefined

export interface Move {
  /** Takes the place of the current visit in the history. */
  replace?: boolean
  /** Builds the screen anew, even if it is shown or remembered. */
  reload?: boolean
}

export interface StatesOptions {
  address?: Address
  /** Taken for an address that is no state's. Without it, such an address changes nothing. */
  fallback?: string
  /** How many left screens stay alive, to be shown again as they were. */
  remembers?: number
}

/** Guards that lead on more often than this do so for ever. */
const MOST_REDIRECTS = 20

/** A page's states: which one is shown, and how that changes. */
export class States {
  current?: Visit
  /** Where the shopper has been and, after going back, what lies ahead. */
  readonly trail: Visit[] = []
  readonly screens: Screens
  private readonly declared: Map<string, DeclaredState>
  private readonly guards: Guard[] = []
  private readonly listeners: ((to: Visit, from?: Visit) => void)[] = []
  private readonly changes = latest()
  private readonly address: Address
  private readonly fallback?: string

  constructor(table: Record<string, State>, options: StatesOptions = {}) {
    this.declared = declareStates(table)
    this.screens = new Screens(options.remembers ?? 0)
    this.address = options.address ?? hashAddress()
    this.fallback = options.fallback
  }

  /** Shows the state that the address names, now and whenever somebody else changes it. */
  start(): Promise<boolean> {
    this.address.watch(() => this.arrive())
    return this.arrive()
  }

  /** Has a guard asked before every change. */
  before(guard: Guard) {
    this.guards.push(guard)
  }

  /** Has a listener told of every change that happened. */
  after(listener: (to: Visit, from?: Visit) => void) {
    this.listeners.push(listener)
  }

  /**
   * Goes to a state, and answers whether it is shown then. Parameters that belong to the states
   * around it stay as they are unless given; its own begin with their defaults.
   */
  go(name: string, params: Params = {}, move: Move = {}): Promise<boolean> {
    return this.change(this.visit({ name, params }), move)
  }

  back(steps = 1) {
    this.address.move(-steps)
  }

  /** Changes parameters of the shown state in place: its views stay, and nobody is asked or told. */
  amend(params: Params) {
    const { current } = this
    const amended =
      current && this.visit({ name: current.name, params: { ...current.params, ...params } })
    if (!amended) return
    this.record(amended, true)
    this.screens.amend(amended.steps)
    refresh()
  }

  private arrive(): Promise<boolean> {
    const { route, id } = this.address.here()
    const known = this.trail.find(visit => visit.id === id)
    return this.change(known ?? this.read(route) ?? this.read(this.fallback), { replace: true })
  }

  private read(address?: string): Visit | undefined {
    if (address === undefined) return undefined
    for (const state of this.declared.values()) {
      const visit = state.read(address)
      if (visit) return visit
    }
    return undefined
  }

  private visit({ name, params = {} }: Target): Visit | undefined {
    const state = this.declared.get(name)
    if (!state) console.error(`There is no state "${name}".`)
    return state?.visit(params, this.current)
  }

  private async change(to: Visit | undefined, move: Move, redirects = 0): Promise<boolean> {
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
    if (isShown && !move.replace) this.stay()
    else this.record(to, move.replace || isSame)
    if (isShown) return true
    this.screens.show(to.steps, move.reload)
    refresh()
    for (const listener of this.listeners) listener(to, from)
    return true
  }

  /** Takes a visit for the current one, and keeps it in the history. */
  private record(visit: Visit, replace = false) {
    if (!replace) this.stay()
    if (!this.trail.includes(visit)) {
      const { id } = this.address.here()
      const here = this.trail.findIndex(visit => visit.id === id)
      if (replace && here >= 0) this.trail.splice(here, 1, visit)
      // What others wrote came after the current visit, too.
      else this.trail.splice(this.trail.indexOf(this.current!) + 1, Infinity, visit)
      this.address.write(visit, !replace)
    }
    this.current = visit
  }

  /** The address may have gone on to what is not shown after all: it has to tell the truth again. */
  private stay() {
    const { current } = this
    if (current && current.id !== this.address.here().id)
      this.record({ ...current, id: Math.random() }, true)
  }
}

/** A guard that fails lets nobody through. */
async function ask(guard: Guard, to: Visit, from?: Visit): Promise<Verdict> {
  try {
    return await guard(to, from)
  } catch (failure) {
    console.error(failure)
    return false
  }
}
