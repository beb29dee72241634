import { readAnswer } from '../../client/read-answer'
import { type RequestSettings, requestTimeout } from '../../client/send-request'
import { originOf } from '../../tools/origin'
import { pellmoraWidget } from '../pellmora-widget'
import { call } from '../remote-function'

declare global {
  interface Window {
    /** The request facility of pages that set `pellmoraWidgetUseMainWindowForXHR`. */
    jQuery?: { ajax(settings: RequestSettings & { timeout: number }): PromiseLike<unknown> }
  }
}

/**
 * Sends a request of one of our frames from the merchant's page, for sites that want it so. It goes
 * to our own hosts only: the page's own login must not be lent to anything else.
 */
export async function sendFromPage(request: RequestSettings): Promise<unknown> {
  const origin = originOf(request.url)
  const isOurs =
    origin === pellmoraWidget.hostName || origin === originOf(await call('SDK_getApiHost'))
  if (!origin || !isOurs) throw new Error('This page sends requests to our own hosts only')
  if (!window.jQuery) throw new Error('This page offers no way to send requests')
  try {
    const answer = await window.jQuery.ajax({ ...request, timeout: requestTimeout(request) })
    return request.dataType === 'json' ? readAnswer(JSON.stringify(answer)) : answer
  } catch (failed) {
    // The failed request itself holds functions, which cannot leave this window.
    const { status = 0, statusText = 'error' } = (failed ?? {}) as Partial<XMLHttpRequest>
    throw { status, statusText }
  }
}
