import type { ApiResult } from './api-result'
import type { Client } from './client'
import type { Operation } from './operation'
import type { createPagedCall, PagedCall } from './paged-call'
import type { Pending } from './send-request'

/**
 * A function for each backend call in `Table`, in the same groups: `merchants.getDetails` in the table becomes
 * `merchants.getDetails(storeId)`.
 */
export type BackendCalls<Table> = {
  [Name in keyof Table]: Table[Name] extends Operation<infer Call>
    ? (
        ...args: Parameters<Call>
      ) => Table[Name] extends { createPagedCall: typeof createPagedCall }
        ? PagedCall<ReturnType<Call>>
        : Pending<ApiResult<ReturnType<Call>>>
    : BackendCalls<Table[Name]>
}

type Sender = Pick<Client, 'getJSON' | 'postJSON' | 'deleteJSON'>

const CLIENT_METHODS = { GET: 'getJSON', POST: 'postJSON', DELETE: 'deleteJSON' } as const

/** Creates a function for each backend call that `table` describes. `sender` sends the requests. */
export function createCallsFromTable<Table extends object>(
  sender: Sender,
  table: Table,
): BackendCalls<Table> {
  const entries = Object.entries(table).map(([name, node]: [string, Operation | object]) => [
    name,
    'method' in node ? createCall(sender, node) : createCallsFromTable(sender, node),
  ])
  return Object.fromEntries(entries)
}

function createCall(sender: Sender, operation: Operation) {
  return (...values: unknown[]) => {
    const { path, data } = fillInRequest(operation, values)
    if (operation.createPagedCall)
      return operation.createPagedCall(data, params => sender.getJSON(path, params))
    // Without fields, the data is always undefined and never `{}`. Merchants' pages cache answers by path and
    // data, so a request with `{}` would not find the cached answer.
    const dataOrNone = Object.keys(data).length ? data : undefined
    return sender[CLIENT_METHODS[operation.method]](path, dataOrNone, operation.withoutSiteKey)
  }
}

function fillInRequest({ path, args, fixedFields }: Operation, values: readonly unknown[]) {
  const data = (values[args.indexOf('...')] ?? {}) as Record<string, unknown>
  Object.assign(data, fixedFields)
  args.forEach((name, index) => {
    const value = values[index]
    if (name === '...') return
    if (path.includes(`{${name}}`)) path = path.replace(`{${name}}`, () => encodePathSegment(value))
    else if (!name.endsWith('?')) data[name] = value
    else if (value) data[name.slice(0, -1)] = value
  })
  return { path, data }
}

/** Encodes an id for the path. "." and ".." would lead to another path, so their dots are encoded twice. */
function encodePathSegment(value: unknown): string {
  return encodeURIComponent(String(value)).replace(/^\.{1,2}$/, dots =>
    dots.replaceAll('.', '%252E'),
  )
}
