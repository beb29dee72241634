import { readAnswer } from '../../client/read-answer'
import { getTimeoutMs, type RequestSettings } from '../../client/send-request'
import { originOf } from '../../tools/origin'
import { pellmoraWidget } from '../pellmora-widget'
import { call } from '../remote-function'

declare global {
  interface Window {
    /** The merchant's jQuery. Some merchants' pages are set up to send all our requests with it. */
    jQuery?: { ajax(settings: RequestSettings & { timeout: number }): PromiseLike<unknown> }
  }
}

/**
 * Sends a frame's request from the merchant's page, on sites that are set up so. Only our own hosts are
 * allowed: otherwise a frame could read the shopper's private pages on the merchant's site.
 */
export async function sendFromMerchantPage(request: RequestSettings): Promise<unknown> {
  const origin = originOf(request.url)
  const isOurs =
    origin === pellmoraWidget.hostName || origin === originOf(await call('SDK_getApiHost'))
  if (!origin || !isOurs) throw new Error('This page sends requests to our own hosts only')
  if (!window.jQuery) throw new Error('This page offers no way to send requests')
  try {
    const answer = await window.jQuery.ajax({ ...request, timeout: getTimeoutMs(request) })
    return request.dataType === 'json' ? readAnswer(JSON.stringify(answer)) : answer
  } catch (failed) {
    // The failed request object has functions, which can't be copied to another window.
    const { status = 0, statusText = 'error' } = (failed ?? {}) as Partial<XMLHttpRequest>
    throw { status, statusText }
  }
}
