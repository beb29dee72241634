import { pagedCall } from './paged-call'

/**
 * One backend call as plain data. So `get('products/{product_id}/related.json', ['offer_type'])` is a function
 * of a product's id and an offer type.
 *
 * `args` names the arguments of the call, in their order:
 * - a name that stands in braces in the path, like `{merchant_id}`, becomes that part of the path;
 * - any other name is a field of the request; if it ends in "?", it is sent only with a value;
 * - "..." is a record with more fields, into which the other fields are written.
 */
export interface Operation<Call extends AnyCall = AnyCall> {
  method: 'GET' | 'POST' | 'DELETE'
  path: string
  args: readonly string[]
  /** Fields that are sent with each call. */
  fixedFields?: Fields
  /** Only for lists that are loaded page by page. Scripts without such a list don't carry its code. */
  paged?: typeof pagedCall
  /** Sent without the site's key, also before the client has one. */
  withoutSiteKey?: true
  /** Never set: only for the types of the arguments and of the answer's data. */
  callType?: Call
}

type AnyCall = (...args: never[]) => unknown
type Fields = Readonly<Record<string, unknown>>

/** The arguments in the path come first, unless `args` lists them, too. */
function operation(
  method: Operation['method'],
  path: string,
  args: readonly string[],
  fixed?: Fields,
): Operation<never> {
  const inPath = [...path.matchAll(/{(\w+)}/g)].map(([, name]) => name as string)
  return {
    method,
    path,
    args: [...inPath.filter(name => !args.includes(name)), ...args],
    fixedFields: fixed,
  }
}

export function viaGet<Call extends AnyCall>(
  path: string,
  args: readonly string[] = [],
  fixed?: Fields,
): Operation<Call> {
  return operation('GET', path, args, fixed)
}

export function viaPost<Call extends AnyCall>(
  path: string,
  args: readonly string[] = [],
  fixed?: Fields,
): Operation<Call> {
  return operation('POST', path, args, fixed)
}

export function viaDelete<Call extends AnyCall>(path: string): Operation<Call> {
  return operation('DELETE', path, [])
}

export function viaPagedGet<Call extends AnyCall>(
  path: string,
  args: readonly string[] = [],
  fixed?: Fields,
): Operation<Call> & { paged: typeof pagedCall } {
  return { ...operation('GET', path, args, fixed), paged: pagedCall }
}
