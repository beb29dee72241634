import type { Operation } from '../../src/client/operation'
import { operations } from './operations'
import type { RequestParameters } from './parameters'

/** An operation's full name in the client, such as "getTotal" or "signIn.with.google". */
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
  /** The names in braces in the operation's path, such as "merchant_id" in "merchants/{merchant_id}". */
  placeholders: string[]
}

/** All operations; those whose path has fewer placeholders come first. */
const routes = createRoutes(operations).sort(
  (a, b) => a.placeholders.length - b.placeholders.length,
)

function createRoutes(table: object, group = ''): Route[] {
  return Object.entries(table).flatMap(([name, entry]) => {
    const fullName = group + name
    if (typeof entry.path !== 'string') return createRoutes(entry, `${fullName}.`)
    return [{ name: fullName as OperationName, operation: entry, ...createPathMatcher(entry.path) }]
  })
}

function createPathMatcher(path: string) {
  const pieces = path.replace(/\?$/, '').split(/\{(\w+)\}/)
  const placeholders = pieces.filter((_, index) => index % 2)
  const pattern = pieces
    .map((piece, index) => (index % 2 ? '([^/]+)' : piece.replaceAll('.', '\\.')))
    .join('')
  return { placeholders, pattern: new RegExp(`^${pattern}$`) }
}

export interface FoundOperation {
  name: OperationName
  /** The values of the path's placeholders, by name. */
  pathValues: Record<string, string>
}

/** The operation that a request is for. The path is relative to `/api/v1/`. */
export function findOperation(
  method: string,
  path: string,
  parameters: RequestParameters,
): FoundOperation | undefined {
  const matching = routes.filter(
    route => route.operation.method === method && route.pattern.test(path),
  )
  const fewest = matching[0]?.placeholders.length
  const [route] = matching
    .filter(({ placeholders }) => placeholders.length === fewest)
    .sort(
      (a, b) => countSentFields(b.operation, parameters) - countSentFields(a.operation, parameters),
    )
  if (!route) return undefined
  const texts = route.pattern.exec(path)!.slice(1).map(decodeURIComponent)
  return {
    name: route.name,
    pathValues: Object.fromEntries(route.placeholders.map((name, index) => [name, texts[index]!])),
  }
}

/**
 * Counts how many of the operation's fields a request contains. If several operations have the same path,
 * the request is for the operation with the highest count.
 */
function countSentFields(
  { args, fixedFields = {} }: Operation,
  parameters: RequestParameters,
): number {
  const sentFixedFields = Object.entries(fixedFields).filter(
    ([name, value]) => parameters[name] === String(value),
  )
  return sentFixedFields.length + args.filter(name => name.replace(/\?$/, '') in parameters).length
}
