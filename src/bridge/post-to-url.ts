import { type ApiResult, succeeded } from '../client/api-result'
import type { PostParams } from './action-table'

/**
 * The paths to which a form can be sent. The store's configuration names the path, but what the shopper has
 * typed must only go to the backend's API: not to another host, and not out of the API with "..".
 */
const BACKEND_PATH_PATTERN = /^(?!.*(\.\.|\/\/))\/?\w[\w./-]*(\?[\w.=&%-]*)?$/

/** Sends fields to a path of the backend, in the name of the site. */
export type SendFields = (path: string, fields: object) => Promise<ApiResult>

/**
 * Sends to the backend what the shopper has filled in. Returns `params` and the texts of `transform_success`,
 * in which parts of the backend's answer have replaced the placeholders.
 */
export async function postToURL(
  params: PostParams,
  send: SendFields,
  showError: (message: string) => void,
) {
  const { endpoint_url, post_data = {}, transform_success = {} } = params
  const body = convertFields(post_data, ({ type, value }) => {
    if (type === 'constant') return value
    if (type === 'selector') return document.querySelector<HTMLInputElement>(String(value))?.value
  })
  const answer = BACKEND_PATH_PATTERN.test(endpoint_url)
    ? await send(endpoint_url, body).catch(() => undefined)
    : undefined
  if (!succeeded(answer)) {
    const reason = answer?.description ?? 'Something bad happened, please try again.'
    showError(reason)
    throw new Error(`Failed posting the request: ${reason}`)
  }
  const response = { response_data: answer?.data }
  const results = convertFields(transform_success, text =>
    typeof text === 'string' ? replacePlaceholders(text, response) : text,
  )
  return { ...params, ...results }
}

/** Converts the value of each field. Fields that are null or undefined are left out. */
function convertFields<Value>(
  record: Record<string, Value> | null,
  toValue: (value: Value) => unknown,
) {
  const filledFields = Object.entries(record ?? {}).filter(([, value]) => value != null)
  return Object.fromEntries(filledFields.map(([name, value]) => [name, toValue(value)]))
}

/** Replaces placeholders like "{{response_data.id}}" by fields of `source`. They are never run as code. */
function replacePlaceholders(text: string, source: object) {
  return text.replace(/\{\{(.*?)\}\}/g, (_, path: string) => {
    let value: unknown = source
    for (const name of path.trim().split('.'))
      value = Object.hasOwn(Object(value), name) ? (value as Record<string, unknown>)[name] : null
    return value === undefined || typeof value === 'object' ? '' : String(value)
  })
}
