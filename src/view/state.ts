import type { ComponentChild } from 'preact'
import type { RouteEntry } from './route-history'
import { type Params, RoutePattern } from './route-pattern'

/**
 * A state: the definition of a screen. A screen can show inside another one: "store.product" shows inside the
 * view of "store", where that view has its `Outlet`.
 */
export interface ScreenDefinition<OwnParams = unknown, OuterParams = unknown> {
  /**
   * The pattern for this state's part of the route, like "/product/:id". It follows the outer state's part.
   */
  url?: string
  /**
   * The name of the outer state. A state like "store.product" doesn't need this, because its name says it.
   * With `parent`, `OwnParams` must include the outer state's parameters: the compiler doesn't read `parent`.
   */
  parent?: string
  /** Parameters with their defaults. A reload of the page loses those that aren't in `url`, like functions. */
  params?: Partial<OwnParams>
  /** Draws the state. Without a view, only its inner state is visible. */
  view?(params: OwnParams & OuterParams): ComponentChild
  /** False if the screen is removed when the shopper leaves it, instead of being hidden for a return. */
  keepWhenLeft?: boolean
}

/** A state that the shopper has opened, with its parameters. It has an entry in the browser's history. */
export interface HistoryEntry<Name extends string = string> extends RouteEntry {
  name: Name
  /** The parameters of all `nestedStates` together. */
  params: Params
  /** The states that show together, each inside the one before: the outermost first, the opened state last. */
  nestedStates: StateWithParams[]
}

/** A state with its own parameters, without those of its outer states. */
export interface StateWithParams {
  state: ScreenDefinition
  params: Params
}

/** A state with the states around it, and with the pattern for its whole route. */
export class StateWithOuterStates<Name extends string = string> {
  /** The outermost state first, this one last, each with the defaults of its parameters. */
  private readonly nestedStates: StateWithParams[]
  readonly pattern: RoutePattern
  hasInnerStates = false

  constructor(
    readonly name: Name,
    private readonly definition: ScreenDefinition,
    outer?: StateWithOuterStates,
  ) {
    const inRoute = (definition.url ?? '').matchAll(/(?:\/:|[?&])(\w+)/g)
    const params = {
      ...Object.fromEntries([...inRoute].map(([, name]) => [name])),
      ...definition.params,
    }
    if (outer) outer.hasInnerStates = true
    this.nestedStates = [...(outer?.nestedStates ?? []), { state: definition, params }]
    this.pattern = new RoutePattern(
      this.nestedStates.map(({ state }) => state.url ?? ''),
      allParams(this.nestedStates),
    )
  }

  /** Returns the history entry for a route, or undefined if the route belongs to another state. */
  createEntryForRoute(route: string): HistoryEntry<Name> | undefined {
    const params = this.definition.url === undefined ? undefined : this.pattern.readParams(route)
    return params && { ...this.createEntry(params), route }
  }

  /**
   * Makes a history entry for this state with the `given` parameters. Other parameters get their defaults. But
   * an outer state keeps the parameters that it has in the current entry, `from`: when the shopper goes from a
   * product of store 7 to the store's events, the store's id stays 7. Null removes a parameter, even if it has
   * a default.
   */
  createEntry(given: Params, from?: HistoryEntry): HistoryEntry<Name> {
    const nestedStates = this.nestedStates.map(({ state, params: defaults }) => {
      const before =
        state === this.definition
          ? undefined
          : from?.nestedStates.find(outer => outer.state === state)
      const params = { ...defaults, ...before?.params }
      for (const name in params)
        if (given[name] !== undefined) params[name] = given[name] ?? undefined
      return { state, params }
    })
    const params = allParams(nestedStates)
    return {
      name: this.name,
      params,
      nestedStates,
      route: this.pattern.toRoute(params),
      id: Math.random(),
    }
  }
}

/** Finds the outer states of each state of a page, and returns all states by their names. */
export function statesByName(
  table: Record<string, ScreenDefinition>,
): Map<string, StateWithOuterStates> {
  const states = new Map<string, StateWithOuterStates>()
  const add = (name: string): StateWithOuterStates => {
    const known = states.get(name)
    if (known) return known
    const state = table[name]
    if (!state) throw new Error(`There is no outer state "${name}".`)
    const outer = state.parent ?? name.slice(0, Math.max(0, name.lastIndexOf('.')))
    const added = new StateWithOuterStates(name, state, outer ? add(outer) : undefined)
    states.set(name, added)
    return added
  }
  for (const name in table) add(name)
  return states
}

function allParams(nestedStates: StateWithParams[]): Params {
  return Object.assign({}, ...nestedStates.map(({ params }) => params))
}
