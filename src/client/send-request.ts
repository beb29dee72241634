import { announceChange } from '../tools/changes'
import { encodeParams } from './encode-params'
import { readAnswer } from './read-answer'
import { sendWithKeepAliveIfCart } from './send-with-keep-alive-if-cart'
import { watchPageExit } from './watch-page-exit'

/**
 * A request as plain data, so that another window can send it. Some merchants' pages send it by their own
 * jQuery: the field names are those of `jQuery.ajax`.
 */
export interface RequestSettings {
  type: 'GET' | 'POST' | 'DELETE'
  url: string
  xhrFields: { withCredentials: boolean }
  dataType: 'json' | 'html'
  data?: object
}

/** A pending answer. `abort` exists only if this window itself has sent the request. */
export type Pending<Answer> = Promise<Answer> & { abort?: () => void }

/** Why a request failed. It is plain data, because it is sent to other windows. */
export interface FailedRequest {
  /** The HTTP status; 0 when there was no complete answer. */
  status: number
  /** "abort" after a call of `abort()`, which is no error; "timeout" if the answer takes too long. */
  statusText: string
}

/**
 * A connection can be lost without an error, so each request needs a timeout. Only GET requests get the short
 * one: for an order, the backend may have to ask the card's bank twice.
 */
export function getTimeoutMs({ type }: RequestSettings): number {
  return type === 'GET' ? 60_000 : 120_000
}

export function sendRequest(request: RequestSettings): Pending<unknown> {
  const controller = new AbortController()
  const answer = fetchAnswer(request, controller)
  // The timer lets the caller handle the answer or the failure before the page is drawn again.
  const redrawLater = () => setTimeout(announceChange)
  // The second handler also keeps the browser from reporting failures that the caller ignores.
  answer.then(redrawLater, redrawLater)
  return Object.assign(answer, { abort: () => controller.abort() })
}

async function fetchAnswer(
  request: RequestSettings,
  controller: AbortController,
): Promise<unknown> {
  const params = encodeParams(request.data ?? {})
  let abortReason = 'abort'
  const timer = setTimeout(() => {
    abortReason = 'timeout'
    controller.abort()
  }, getTimeoutMs(request))
  const pageExit = watchPageExit()
  const { response, text } = await sendWithKeepAliveIfCart(request, params, keepalive =>
    fetchText(request, params, { signal: controller.signal, keepalive }),
  )
    .catch(async (): Promise<never> => {
      await pageExit.waitIfLeaving()
      throw createFailure(0, controller.signal.aborted ? abortReason : 'error')
    })
    .finally(() => {
      clearTimeout(timer)
      pageExit.stop()
    })
  if (!response.ok) throw createFailure(response.status, response.statusText)
  if (request.dataType === 'html') return text
  try {
    return readAnswer(text)
  } catch {
    throw createFailure(response.status, 'parsererror')
  }
}

async function fetchText(request: RequestSettings, params: string, options: RequestInit) {
  const { type, url, xhrFields } = request
  const hasParamsInUrl = type === 'GET' && params !== ''
  const response = await fetch(
    hasParamsInUrl ? `${url}${url.includes('?') ? '&' : '?'}${params}` : url,
    {
      method: type,
      // Scripts on a merchant's page can make our code load any address as text. Such a request is sent without
      // cookies, so that its answer never has the shopper's data.
      credentials: xhrFields.withCredentials ? 'include' : 'omit',
      body: type === 'GET' ? undefined : new URLSearchParams(params),
      ...options,
    },
  )
  return { response, text: await response.text() }
}

function createFailure(status: number, statusText: string): FailedRequest {
  return { status, statusText }
}
