import { succeeded } from '../client/api-result'
import { orvix } from '../client/orvix'
import type { PostParams } from './action-table'

/**
 * Below the backend's API. What the shopper typed goes nowhere else, whatever a page's configuration
 * says: no other host, and no way out of that path.
 */
const BACKEND_PATH = /^(?!.*(\.\.|\/\/))\/?\w[\w./-]*(\?[\w.=&%-]*)?$/

/**
 * Sends what the shopper filled in, and answers with the action's own fields and what it takes over
 * from the backend's answer, for the steps after it.
 */
export async function postToURL(params: PostParams, showError: (message: string) => void) {
  const { endpoint_url, post_data = {}, transform_success = {} } = params
  const body = fieldsOf(post_data, ({ type, value }) => {
    if (type === 'constant') return value
    if (type === 'selector') return document.querySelector<HTMLInputElement>(String(value))?.value
  })
  const answer = BACKEND_PATH.test(endpoint_url)
    ? await orvix()
        .postJSON(endpoint_url, body)
        .catch(() => undefined)
    : undefined
  if (!succeeded(answer)) {
    const reason = answer?.description ?? 'Something bad happened, please try again.'
    showError(reason)
    throw new Error(`Failed posting the request: ${reason}`)
  }
  const response = { response_data: answer?.data }
  const taken = fieldsOf(transform_success, text =>
    typeof text === 'string' ? fillIn(text, response) : text,
  )
  return { ...params, ...taken }
}

/** The backend names fields that have no value, and merchants' pages may write null for these. */
function fieldsOf<Value>(record: Record<string, Value> | null, toValue: (value: Value) => unknown) {
  const given = Object.entries(record ?? {}).filter(([, value]) => value != null)
  return Object.fromEntries(given.map(([name, value]) => [name, toValue(value)]))
}

/** Only names of fields stand in a placeholder: what the backend writes there is never run. */
function fillIn(text: string, source: object) {
  return text.replace(/\{\{(.*?)\}\}/g, (_, path: string) => {
    let found: unknown = source
    for (const name of path.trim().split('.'))
      found = Object.hasOwn(Object(found), name) ? (found as Record<string, unknown>)[name] : null
    return found === undefined || typeof found === 'object' ? '' : String(found)
  })
}
