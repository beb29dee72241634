import { pagedCall } from './paged-call'

/**
 * One backend call as plain data.
 *
 * `args` names the arguments in their order. One that the path holds in braces becomes a segment of
 * the path, any other a field of the request. A name that ends in "?" is sent only when it has a
 * value; "..." is a record of the caller, into which the other fields are written.
 */
export interface Operation<Call extends AnyCall = AnyCall> {
  method: 'GET' | 'POST' | 'DELETE'
  path: string
  args: readonly string[]
  /** Fields that always go along. */
  fixed?: Fields
  /** Answers one page after the other. Scripts without such a call leave this out. */
  paged?: typeof pagedCall
  /** Sent without the site's key, also before the client has one. */
  unkeyed?: true
  /** Never there: carries the types of the arguments and of the answer's data. */
  call?: Call
}

type AnyCall = (...args: never[]) => unknown
type Fields = Readonly<Record<string, unknown>>

/** The arguments in the path come first, unless `args` says where. */
function operation(
  method: Operation['method'],
  path: string,
  args: readonly string[],
  fixed?: Fields,
): Operation<never> {
  const inPath = [...path.matchAll(/{(\w+)}/g)].map(([, name]) => name as string)
  return { method, path, args: [...inPath.filter(name => !args.includes(name)), ...args], fixed }
}

export function get<Call extends AnyCall>(
  path: string,
  args: readonly string[] = [],
  fixed?: Fields,
): Operation<Call> {
  return operation('GET', path, args, fixed)
}

export function post<Call extends AnyCall>(
  path: string,
  args: readonly string[] = [],
  fixed?: Fields,
): Operation<Call> {
  return operation('POST', path, args, fixed)
}

export function remove<Call extends AnyCall>(path: string): Operation<Call> {
  return operation('DELETE', path, [])
}

export function paged<Call extends AnyCall>(
  path: string,
  args: readonly string[] = [],
  fixed?: Fields,
): Operation<Call> & { paged: typeof pagedCall } {
  return { ...operation('GET', path, args, fixed), paged: pagedCall }
}
