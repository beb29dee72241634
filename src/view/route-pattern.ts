import { decodePercentEscapes } from '../tools/decode-percent-escapes'
import { sameContent } from '../tools/same-content'

export type Params = Record<string, unknown>

/**
 * The pattern for the routes of a screen, like "/product/:product_id?option_id&club:json". A part that begins
 * with ":" is a parameter, and so is each name after the "?". A parameter after the "?" is left out of a route
 * if it has its default value. With ":json" its value is written as JSON.
 */
export class RoutePattern {
  private readonly parts: string[]
  /** For the name of each parameter after the "?": whether the parameter is written as JSON. */
  readonly isJsonByQueryParam: ReadonlyMap<string, boolean>

  /**
   * `patterns` are joined to one. If the screen shows inside another screen, the pattern of the outer screen
   * comes first.
   */
  constructor(
    patterns: string[],
    private readonly defaults: Params,
  ) {
    const halves = patterns.map(pattern => pattern.split('?'))
    const path = halves.map(([own]) => own).join('')
    this.parts = partsOf(path.replace(/\/+/g, '/'))
    const names = halves.flatMap(([, query]) => query?.split('&') ?? [])
    this.isJsonByQueryParam = new Map(
      names.map(name => [name.replace(':json', ''), name.endsWith(':json')]),
    )
  }

  /** Reads the parameters from a route. Returns undefined if the route doesn't fit the pattern. */
  readParams(route: string): Params | undefined {
    const { params, isWhole } = this.match(route)
    const query = route.slice(`${route}?`.indexOf('?') + 1)
    return isWhole ? { ...this.readQuery(query), ...params } : undefined
  }

  /**
   * Reads the parameters at the beginning of a route, up to the first part that doesn't fit the pattern. From
   * "/store/5/unknown" it reads the store's id, 5.
   */
  readParamsUntilMismatch(route: string): Params {
    return this.match(route).params
  }

  toRoute(params: Params): string {
    const path = this.parts.map(part =>
      part.startsWith(':') ? encodeURIComponent(String(params[part.slice(1)] ?? '')) : part,
    )
    const query = [...this.isJsonByQueryParam]
      .filter(([name]) => params[name] != null && !sameContent(params[name], this.defaults[name]))
      .map(([name, isJson]) => {
        const text = isJson ? JSON.stringify(params[name]) : String(params[name])
        return `${name}=${encodeURIComponent(text)}`
      })
    return [`/${path.join('/')}`, query.join('&')].filter(Boolean).join('?')
  }

  private match(route: string) {
    const given = partsOf(route.split('?', 1)[0] ?? '')
    const params: Params = {}
    const fits = this.parts.every((part, position) => {
      const text = decodePercentEscapes(given[position] ?? '')
      if (!part.startsWith(':')) return text === part
      if (text) params[part.slice(1)] = text
      return true
    })
    return { params, isWhole: fits && given.length === this.parts.length }
  }

  private readQuery(text: string): Params {
    const params: Params = {}
    const pieces = text.split('&')
    pieces.forEach((piece, position) => {
      const name = piece.split('=', 1)[0] ?? ''
      const isJson = this.isJsonByQueryParam.get(name)
      if (isJson === undefined) return
      const rest = pieces.slice(position).join('&')
      params[name] = isJson
        ? readJson(rest.slice(name.length + 1))
        : decodePercentEscapes(piece.slice(name.length + 1))
    })
    return params
  }
}

/** Splits "/store/5" into "store" and "5". */
function partsOf(path: string) {
  return path.replace(/^\//, '').split('/')
}

/**
 * Reads JSON from the beginning of a text. The JSON may contain a "&" that wasn't encoded. So this
 * tries the whole text first, then the text up to the last "&", and so on.
 */
function readJson(text: string): unknown {
  for (let end = text.length; end > 0; end = text.lastIndexOf('&', end - 1)) {
    try {
      return JSON.parse(decodePercentEscapes(text.slice(0, end)))
    } catch {}
  }
  return undefined
}
