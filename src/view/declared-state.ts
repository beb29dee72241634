import type { ComponentChild } from 'preact'
import { type Params, Route } from './route'
import type { HistoryEntry } from './route-address'

/**
 * A named place on a page. It can be inside another state: "store.product" is inside "store", whose view
 * shows it where its `Outlet` is.
 */
export interface State<Own = unknown, Around = unknown> {
  /** This state's part of the address, after that of the state around it. `Route` explains the pattern. */
  url?: string
  /**
   * The name of the state around this one. Only needed if this state's name doesn't begin with it, as
   * "store.product" begins with "store". The list of this state's parameters then also has those of the
   * parent.
   */
  parent?: string
  /** Parameters with their defaults. Those that aren't in `url`, like functions, stay in memory. */
  params?: Partial<Own>
  /** Draws the state. Without a view, only the states inside it are visible. */
  view?(params: Own & Around): ComponentChild
  /** False if its screen is removed when the shopper leaves, also on a page that keeps others hidden. */
  remembered?: boolean
}

/** A state with the parameters with which the shopper visits it. */
export interface Visit<Name extends string = string> extends HistoryEntry {
  name: Name
  params: Params
  /** The states around the visited one, from the outermost in, and itself, each with its own parameters. */
  steps: Step[]
}

export interface Step {
  state: State
  params: Params
}

/** A state of a page's table, with the states around it and its whole route. */
export class DeclaredState<Name extends string = string> {
  /** The states around this one, from the outermost in, and itself, each with its parameters' defaults. */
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

  /** Returns the visit for an address, or undefined if the address belongs to another state. */
  read(address: string): Visit<Name> | undefined {
    const params = this.state.url === undefined ? undefined : this.route.read(address)
    return params && { ...this.visit(params), route: address }
  }

  /**
   * Makes a visit of this state with the `given` parameters. Parameters that aren't given keep their values
   * of the visit `from`, if they belong to a state around both, and otherwise get their defaults. Null
   * removes a parameter, also one with a default.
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
