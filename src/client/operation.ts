import { createPagedCall } from './paged-call'

/**
 * Describes one backend call, and sends nothing. `createCallsFromTable` makes a function of the description.
 * For example, `defineGet('products/{product_id}/related.json', ['offer_type'])` becomes a function with two
 * arguments: a product's id and an offer type.
 *
 * `args` names the arguments of that function, in their order:
 * - a name that stands in braces in the path, like `{merchant_id}`, becomes that part of the path;
 * - any other name is a field of the request; if it ends in "?", it is sent only with a value;
 * - "..." stands for a record whose fields are all sent. The function adds other fields to this record, so pass
 *   a copy if you need the record later.
 */
export interface Operation<Call extends AnyCall = AnyCall> {
  method: 'GET' | 'POST' | 'DELETE'
  path: string
  args: readonly string[]
  /** Fields that are sent with each call. */
  fixedFields?: Fields
  /**
   * Only for calls that load a list page by page. `definePagedGet` sets this function, so that scripts without
   * such calls don't contain it.
   */
  createPagedCall?: typeof createPagedCall
  /** Only calls without the site's key work before the client has received this key. */
  withoutSiteKey?: true
  /** Never set. Tells the compiler the types of the arguments and of the answer's data. */
  callType?: Call
}

type AnyCall = (...args: never[]) => unknown
type Fields = Readonly<Record<string, unknown>>

/** The names in the path's braces become the first arguments, unless `args` has them. */
function defineOperation(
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

export function defineGet<Call extends AnyCall>(
  path: string,
  args: readonly string[] = [],
  fixed?: Fields,
): Operation<Call> {
  return defineOperation('GET', path, args, fixed)
}

export function definePost<Call extends AnyCall>(
  path: string,
  args: readonly string[] = [],
  fixed?: Fields,
): Operation<Call> {
  return defineOperation('POST', path, args, fixed)
}

export function defineDelete<Call extends AnyCall>(path: string): Operation<Call> {
  return defineOperation('DELETE', path, [])
}

export function definePagedGet<Call extends AnyCall>(
  path: string,
  args: readonly string[] = [],
  fixed?: Fields,
): Operation<Call> & { createPagedCall: typeof createPagedCall } {
  return { ...defineOperation('GET', path, args, fixed), createPagedCall }
}
