import type { ComponentChild } from 'preact'
import { type Params, Route } from './route'
import type { HistoryEntry } from './route-address'

/** A named screen. The view of the state around it shows it where that has its `Outlet`. */
export interface State<Own = unknown, Around = unknown> {
  /** Its part of the address, after that of the state around it; `Route` tells how to write it. */
  url?: string
  /**
   * The state around it, when that is not what stands before the last dot of its name. What such a
   * state takes is listed with this one's own.
   */
  parent?: string
  /** Parameters with their defaults. What is not in `url` stays in memory: records, functions. */
  params?: Partial<Own>
  /** What it shows. Without a view, only the states inside it are seen. */
  view?(params: Own & Around): ComponentChild
  /** False where each visit begins anew, also on a page that remembers left screens. */
  remembered?: boolean
}

/** A state that was gone to. */
export interface Visit<Name extends string = string> extends HistoryEntry {
  name: Name
  params: Params
  /** The states around it, from the outermost in, and itself, each with the parameters of its own. */
  steps: Step[]
}

export interface Step {
  state: State
  params: Params
}

/** A state in its place among the others. */
export class DeclaredState<Name extends string = string> {
  /** The states around it, from the outermost in, and itself, each with its parameters' defaults. */
  private readonly path: Step[]
  readonly route: Route
  /** Whether other states are inside this one. */
  hasInnerStates = false

  constructor(
    readonly name: Name,
    private readonly state: State,
    around?: DeclaredState,
  ) {
    const inAddress = (state.url ?? '').matchAll(/(?:\/:|[?&])(\w+)/g)
    const params = {
      ...Object.fromEntries([...inAddress].map(([, name]) => [name])),
      ...state.params,
    }
    if (around) around.hasInnerStates = true
    this.path = [...(around?.path ?? []), { state, params }]
    this.route = new Route(
      this.path.map(({ state }) => state.url ?? ''),
      allParams(this.path),
    )
  }

  /** The visit that an address asks for, when the address is this state's. */
  read(address: string): Visit<Name> | undefined {
    const params = this.state.url === undefined ? undefined : this.route.read(address)
    return params && { ...this.visit(params), route: address }
  }

  /**
   * What is not given stays as it was `from` there, in the states around both, or has its default.
   * Null clears a parameter: then it is as if an address did not have it.
   */
  visit(given: Params, from?: Visit): Visit<Name> {
    const steps = this.path.map(({ state, params: defaults }) => {
      const before =
        state === this.state ? undefined : from?.steps.find(step => step.state === state)
      const params = { ...defaults, ...before?.params }
      for (const name in params)
        if (given[name] !== undefined) params[name] = given[name] ?? undefined
      return { state, params }
    })
    const params = allParams(steps)
    return { name: this.name, params, steps, route: this.route.write(params), id: Math.random() }
  }
}

export function declareStates(table: Record<string, State>): Map<string, DeclaredState> {
  const declared = new Map<string, DeclaredState>()
  const declare = (name: string): DeclaredState => {
    const known = declared.get(name)
    if (known) return known
    const state = table[name]
    if (!state) throw new Error(`There is no state "${name}" to hold others.`)
    const around = state.parent ?? name.slice(0, Math.max(0, name.lastIndexOf('.')))
    const made = new DeclaredState(name, state, around ? declare(around) : undefined)
    declared.set(name, made)
    return made
  }
  for (const name in table) declare(name)
  return declared
}

function allParams(steps: Step[]): Params {
  return Object.assign({}, ...steps.map(({ params }) => params))
}
