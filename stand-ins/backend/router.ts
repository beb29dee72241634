import type { Operation } from '../../src/client/operation'
import { operations } from './operations'
import type { Parameters } from './parameters'

/** "merchants.search", "signIn.with.google", "getTotal": the operations as the client calls them. */
export type OperationName = NamesOf<typeof operations>

type NamesOf<Table> = {
  [Name in keyof Table & string]: Table[Name] extends { path: string }
    ? Name
    : `${Name}.${NamesOf<Table[Name]>}`
}[keyof Table & string]

interface Route {
  name: OperationName
  operation: Operation
  pattern: RegExp
  /** Names of the path's braces, in order. */
  placeholders: string[]
}

const routes = routesOf(operations).sort((a, b) => a.placeholders.length - b.placeholders.length)

function routesOf(table: object, group = ''): Route[] {
  return Object.entries(table).flatMap(([name, entry]) => {
    const fullName = group + name
    if (typeof entry.path !== 'string') return routesOf(entry, `${fullName}.`)
    return [{ name: fullName as OperationName, operation: entry, ...matcherOf(entry.path) }]
  })
}

function matcherOf(path: string) {
  const pieces = path.replace(/\?$/, '').split(/\{(\w+)\}/)
  const placeholders = pieces.filter((_, place) => place % 2)
  const pattern = pieces
    .map((piece, place) => (place % 2 ? '([^/]+)' : piece.replaceAll('.', '\\.')))
    .join('')
  return { placeholders, pattern: new RegExp(`^${pattern}$`) }
}

export interface FoundOperation {
  name: OperationName
  /** What stands in the path, by the name of its place. */
  segments: Record<string, string>
}

/** Which operation a request is, its path being relative to the API's. */
export function findOperation(
  method: string,
  path: string,
  parameters: Parameters,
): FoundOperation | undefined {
  const fitting = routes.filter(
    route => route.operation.method === method && route.pattern.test(path),
  )
  const fewest = fitting[0]?.placeholders.length
  const [route] = fitting
    .filter(({ placeholders }) => placeholders.length === fewest)
    .sort((a, b) => likeness(b.operation, parameters) - likeness(a.operation, parameters))
  if (!route) return undefined
  const texts = route.pattern.exec(path)!.slice(1).map(decodeURIComponent)
  return {
    name: route.name,
    segments: Object.fromEntries(route.placeholders.map((name, place) => [name, texts[place]!])),
  }
}

/** Operations that share a path are told apart by the fields they send. */
function likeness({ args, fixed = {} }: Operation, parameters: Parameters): number {
  const same = Object.entries(fixed).filter(([name, value]) => parameters[name] === String(value))
  return same.length + args.filter(name => name.replace(/\?$/, '') in parameters).length
}
