import type { ApiResult } from './api-result'
import type { Pending } from './send-request'

/**
 * A list that is loaded page by page: `call.skip(20).limit(10).on()` sends a request for the items 21 to 30.
 */
export interface PagedCall<Data = unknown> {
  params: Record<string, unknown>
  skip(count: number): this
  limit(count: number): this
  /** Sorts the list, for example by "name ASC" or "price DESC". */
  order(by: string): this
  /** Sends the request. */
  on(): Pending<ApiResult<Data>>
}

export function createPagedCall<Data>(
  params: Record<string, unknown>,
  send: (params: Record<string, unknown>) => Pending<ApiResult<Data>>,
): PagedCall<Data> {
  const set = (name: string) => (value: number | string) => {
    params[name] = value
    return call
  }
  const call: PagedCall<Data> = {
    params,
    skip: set('skip'),
    limit: set('limit'),
    order: set('order'),
    on: () => send(params),
  }
  return call
}
