import { decodeEscapes } from '../tools/decode-escapes'
import { sameContent } from '../tools/same-content'

export type Params = Record<string, unknown>

/**
 * The pattern of a state's address, like "/product/:product_id?option_id&club:json". A part that begins
 * with ":" is a parameter. Parameters after the "?" are in the address only if they have a value other
 * than their default; with ":json" their values are written as JSON.
 */
export class Route {
  private readonly path: string[]
  /** The parameters after the "?", and whether their values are written as JSON. */
  readonly query: ReadonlyMap<string, boolean>

  /** `patterns` begins with that of the outermost state around this one and ends with its own. */
  constructor(
    patterns: string[],
    private readonly defaults: Params,
  ) {
    const halves = patterns.map(pattern => pattern.split('?'))
    const path = halves.map(([own]) => own).join('')
    this.path = steps(path.replace(/\/+/g, '/'))
    const names = halves.flatMap(([, query]) => query?.split('&') ?? [])
    this.query = new Map(names.map(name => [name.replace(':json', ''), name.endsWith(':json')]))
  }

  /** Reads the parameters from an address. Returns undefined if it is the address of another state. */
  read(address: string): Params | undefined {
    const { params, isWhole } = this.match(address)
    const query = address.slice(`${address}?`.indexOf('?') + 1)
    return isWhole ? { ...this.readQuery(query), ...params } : undefined
  }

  /**
   * Reads the parameters that come before the first difference. From "/store/5/unknown" that is still
   * the store's id.
   */
  readMatchingStart(address: string): Params {
    return this.match(address).params
  }

  write(params: Params): string {
    const path = this.path.map(step =>
      step.startsWith(':') ? encodeURIComponent(String(params[step.slice(1)] ?? '')) : step,
    )
    const query = [...this.query]
      .filter(([name]) => params[name] != null && !sameContent(params[name], this.defaults[name]))
      .map(([name, json]) => {
        const text = json ? JSON.stringify(params[name]) : String(params[name])
        return `${name}=${encodeURIComponent(text)}`
      })
    return [`/${path.join('/')}`, query.join('&')].filter(Boolean).join('?')
  }

  private match(address: string) {
    const given = steps(address.split('?', 1)[0] ?? '')
    const params: Params = {}
    for (const [position, step] of this.path.entries()) {
      const text = decodeEscapes(given[position] ?? '')
      if (!step.startsWith(':')) {
        if (text !== step) return { params, isWhole: false }
      } else if (text) params[step.slice(1)] = text
    }
    return { params, isWhole: given.length === this.path.length }
  }

  private readQuery(text: string): Params {
    const params: Params = {}
    const pieces = text.split('&')
    for (const [position, piece] of pieces.entries()) {
      const name = piece.split('=', 1)[0] ?? ''
      const json = this.query.get(name)
      if (json === undefined) continue
      const rest = pieces.slice(position).join('&')
      params[name] = json
        ? readJson(rest.slice(name.length + 1))
        : decodeEscapes(piece.slice(name.length + 1))
    }
    return params
  }
}

function steps(path: string) {
  return path.replace(/^\//, '').split('/')
}

/**
 * Reads JSON from the beginning of a text. It may contain a "&" that wasn't encoded, so this tries the
 * whole text first, and then always up to the "&" before.
 */
function readJson(text: string): unknown {
  for (let end = text.length; end > 0; end = text.lastIndexOf('&', end - 1)) {
    try {
      return JSON.parse(decodeEscapes(text.slice(0, end)))
    } catch {}
  }
  return undefined
}
