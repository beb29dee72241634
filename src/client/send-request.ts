import { announceChange } from '../tools/changes'
import { encodeParams } from './encode-params'
import { keepAliveAfterPage } from './keep-alive-after-page'
import { readAnswer } from './read-answer'
import { watchPageExit } from './watch-page-exit'

/**
 * One request as plain data: it may be handed to another window, which hands it to a request
 * facility that knows these names.
 */
export interface RequestSettings {
  type: 'GET' | 'POST' | 'DELETE'
  url: string
  xhrFields: { withCredentials: boolean }
  dataType: 'json' | 'html'
  data?: object
}

/** An answer under way. Only a request of this window can be given up. */
export type Pending<Answer> = Promise<Answer> & { abort?: () => void }

/** Why no answer came. Plain data, because it crosses windows. */
export interface FailedRequest {
  /** The HTTP status; 0 when there was no answer at all. */
  status: number
  /** "abort" when the request was given up, which is no fault; "timeout" after `requestTimeout`. */
  statusText: string
}

/**
 * In ms: a connection can be lost without a word, and nobody waits for ever. Changes may take longer,
 * because a card's bank may have to be asked twice.
 */
export function requestTimeout({ type }: RequestSettings): number {
  return type === 'GET' ? 60_000 : 120_000
}

export function sendRequest(request: RequestSettings): Pending<unknown> {
  const giveUp = new AbortController()
  const answer = run(request, giveUp)
  // By the next task the caller's own callbacks have run. Listening here also means that a failure
  // nobody waits for, as with statistics, is not reported as an unhandled one.
  const handedOver = () => setTimeout(announceChange)
  answer.then(handedOver, handedOver)
  return Object.assign(answer, { abort: () => giveUp.abort() })
}

async function run(request: RequestSettings, giveUp: AbortController): Promise<unknown> {
  const params = encodeParams(request.data ?? {})
  let reason = 'abort'
  const timer = setTimeout(() => {
    reason = 'timeout'
    giveUp.abort()
  }, requestTimeout(request))
  const page = watchPageExit()
  const { response, text } = await keepAliveAfterPage(request, params, keepalive =>
    exchange(request, params, { signal: giveUp.signal, keepalive }),
  )
    .catch(async (): Promise<never> => {
      await page.stays()
      throw failure(0, giveUp.signal.aborted ? reason : 'error')
    })
    .finally(() => {
      clearTimeout(timer)
      page.end()
    })
  if (!response.ok) throw failure(response.status, response.statusText)
  if (request.dataType === 'html') return text
  try {
    return readAnswer(text)
  } catch {
    throw failure(response.status, 'parsererror')
  }
}

async function exchange(request: RequestSettings, params: string, manner: RequestInit) {
  const { type, url, xhrFields } = request
  const inAddress = type === 'GET' && params !== ''
  const response = await fetch(
    inAddress ? `${url}${url.includes('?') ? '&' : '?'}${params}` : url,
    {
      method: type,
      // The SDK frame fetches texts for any page: no cookies go along, not even its own host's.
      credentials: xhrFields.withCredentials ? 'include' : 'omit',
      body: type === 'GET' ? undefined : new URLSearchParams(params),
      ...manner,
    },
  )
  return { response, text: await response.text() }
}

function failure(status: number, statusText: string): FailedRequest {
  return { status, statusText }
}
