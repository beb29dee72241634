import type { ComponentChild } from 'preact'
import type { RouteEntry } from './route-history'
import { type Params, RoutePattern } from './route-pattern'

/**
 * The definition of a screen, by its name in the page's table. "store.product" is an inner state of "store":
 * it shows inside the view of "store", where that has its `Outlet`. `states.ts` explains the router.
 */
export interface State<OwnParams = unknown, OuterParams = unknown> {
  /** This state's part of the route, after that of its outer state. `Route` explains the pattern. */
  url?: string
  /**
   * The name of the outer state, if this state's name doesn't begin with it: "store.product" needs none. The
   * compiler doesn't know an outer state that is named here. So the type of this state's parameters must
   * include the outer state's parameters.
   */
  parent?: string
  /** Parameters with their defaults. Parameters that aren't in `url`, like functions, stay in memory. */
  params?: Partial<OwnParams>
  /** Draws the state. Without a view, only its inner state is visible. */
  view?(params: OwnParams & OuterParams): ComponentChild
  /** False if this screen is always removed when the shopper leaves it, and never kept for a return. */
  keepWhenLeft?: boolean
}

/** A state that the shopper has opened, with its parameters and its entry in the browser's history. */
export interface HistoryEntry<Name extends string = string> extends RouteEntry {
  name: Name
  /** The parameters of all states in `path` together. */
  params: Params
  /** The states that show together: the outermost first, the visited one last. */
  nestedStates: StateWithParams[]
}

/** One state of a path, with its own parameters only. */
export interface StateWithParams {
  state: State
  params: Params
}

/** A state of a page's table, with its outer states and the pattern of its whole route. */
export class StateWithRoute<Name extends string = string> {
  /** The outermost state first, this one last, each with the defaults of its parameters. */
  private readonly nestedStates: StateWithParams[]
  readonly pattern: RoutePattern
  hasInnerStates = false

  constructor(
    readonly name: Name,
    private readonly state: State,
    outer?: StateWithRoute,
  ) {
    const inRoute = (state.url ?? '').matchAll(/(?:\/:|[?&])(\w+)/g)
    const params = {
      ...Object.fromEntries([...inRoute].map(([, name]) => [name])),
      ...state.params,
    }
    if (outer) outer.hasInnerStates = true
    this.nestedStates = [...(outer?.nestedStates ?? []), { state, params }]
    this.pattern = new RoutePattern(
      this.nestedStates.map(({ state }) => state.url ?? ''),
      allParams(this.nestedStates),
    )
  }

  /** Returns the visit for a route, or undefined if the route belongs to another state. */
  readRoute(route: string): HistoryEntry<Name> | undefined {
    const params = this.state.url === undefined ? undefined : this.pattern.readParams(route)
    return params && { ...this.createEntry(params), route }
  }

  /**
   * Makes a visit of this state with the `given` parameters. All other parameters get their defaults, except
   * those of outer states that the visit `from` has, too: from a product of store 7 to the store's events, the
   * store's id stays 7. Null removes a parameter, even if it has a default.
   */
  createEntry(given: Params, from?: HistoryEntry): HistoryEntry<Name> {
    const path = this.nestedStates.map(({ state, params: defaults }) => {
      const before =
        state === this.state ? undefined : from?.nestedStates.find(outer => outer.state === state)
      const params = { ...defaults, ...before?.params }
      for (const name in params)
        if (given[name] !== undefined) params[name] = given[name] ?? undefined
      return { state, params }
    })
    const params = allParams(path)
    return {
      name: this.name,
      params,
      nestedStates: path,
      route: this.pattern.toRoute(params),
      id: Math.random(),
    }
  }
}

/** Connects the states of a page's table with their outer states. */
export function statesByName(table: Record<string, State>): Map<string, StateWithRoute> {
  const states = new Map<string, StateWithRoute>()
  const add = (name: string): StateWithRoute => {
    const known = states.get(name)
    if (known) return known
    const state = table[name]
    if (!state) throw new Error(`There is no outer state "${name}".`)
    const outer = state.parent ?? name.slice(0, Math.max(0, name.lastIndexOf('.')))
    const added = new StateWithRoute(name, state, outer ? add(outer) : undefined)
    states.set(name, added)
    return added
  }
  for (const name in table) add(name)
  return states
}

function allParams(path: StateWithParams[]): Params {
  return Object.assign({}, ...path.map(({ params }) => params))
}
