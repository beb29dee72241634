import { announceChange } from '../tools/changes'
import { encodeParams } from './encode-params'
import { readAnswer } from './read-answer'
import { sendWithKeepAlive } from './send-with-keep-alive'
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
  /** The HTTP status; 0 when there was no answer at all. */
  status: number
  /** "abort" after a call of `abort()`, which is no error; "timeout" after `requestTimeout`. */
  statusText: string
}

/**
 * In ms. A connection can be lost without an error, so each request needs a timeout. Changes may take
 * longer, because the backend may have to ask a card's bank twice.
 */
export function requestTimeout({ type }: RequestSettings): number {
  return type === 'GET' ? 60_000 : 120_000
}

export function sendRequest(request: RequestSettings): Pending<unknown> {
  const controller = new AbortController()
  const answer = fetchAnswer(request, controller)
  // Pages are drawn again in the next task, after the caller's own callbacks. As failures are handled here,
  // too, browsers report no unhandled rejection when the caller ignores one, as with statistics.
  const drawLater = () => setTimeout(announceChange)
  answer.then(drawLater, drawLater)
  return Object.assign(answer, { abort: () => controller.abort() })
}

async function fetchAnswer(
  request: RequestSettings,
  controller: AbortController,
): Promise<unknown> {
  const params = encodeParams(request.data ?? {})
  let reason = 'abort'
  const timer = setTimeout(() => {
    reason = 'timeout'
    controller.abort()
  }, requestTimeout(request))
  const pageExit = watchPageExit()
  const { response, text } = await sendWithKeepAlive(request, params, keepalive =>
    fetchText(request, params, { signal: controller.signal, keepalive }),
  )
    .catch(async (): Promise<never> => {
      await pageExit.waitIfLeaving()
      throw failure(0, controller.signal.aborted ? reason : 'error')
    })
    .finally(() => {
      clearTimeout(timer)
      pageExit.stop()
    })
  if (!response.ok) throw failure(response.status, response.statusText)
  if (request.dataType === 'html') return text
  try {
    return readAnswer(text)
  } catch {
    throw failure(response.status, 'parsererror')
  }
}

async function fetchText(request: RequestSettings, params: string, options: RequestInit) {
  const { type, url, xhrFields } = request
  const inAddress = type === 'GET' && params !== ''
  const response = await fetch(
    inAddress ? `${url}${url.includes('?') ? '&' : '?'}${params}` : url,
    {
      method: type,
      // The SDK frame fetches texts for any page, so it must not send the shopper's cookies with them.
      credentials: xhrFields.withCredentials ? 'include' : 'omit',
      body: type === 'GET' ? undefined : new URLSearchParams(params),
      ...options,
    },
  )
  return { response, text: await response.text() }
}

function failure(status: number, statusText: string): FailedRequest {
  return { status, statusText }
}
