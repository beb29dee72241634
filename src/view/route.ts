import { decodeEscapes } from '../tools/decode-escapes'
import { sameContent } from '../tools/same-content'

export type Params = Record<string, unknown>

/**
 * How a state stands in an address: "/product/:product_id?option_id&club:json". A part beginning
 * with ":" is a parameter; those after the "?" are left out while they have nothing to say.
 */
export class Route {
  private readonly path: string[]
  /** The parameters after the "?", and whether their values travel as JSON. */
  readonly query: ReadonlyMap<string, boolean>

  /** A state's own pattern follows the patterns of the states around it. */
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

  /** The parameters in an address, or nothing when it is another state's. */
  read(address: string): Params | undefined {
    const { params, isWhole } = this.match(address)
    const query = address.slice(`${address}?`.indexOf('?') + 1)
    return isWhole ? { ...this.readQuery(query), ...params } : undefined
  }

  /** The parameters up to where an address leads elsewhere: the store, when only a page is unknown. */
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

/** Plain JSON may hold a "&" that separates nothing: its text ends where it makes sense. */
function readJson(text: string): unknown {
  for (let end = text.length; end > 0; end = text.lastIndexOf('&', end - 1)) {
    try {
      return JSON.parse(decodeEscapes(text.slice(0, end)))
    } catch {}
  }
  return undefined
}
