import { type ApiResult, succeeded } from '../client/api-result'
import { readAnswer } from '../client/read-answer'
import type { WebConfig } from '../client/records/site-config'
import { unpackAnswer } from '../tools/unpack-answer'
import { isInternetExplorerBrowser } from './page/browser'
import { addRawScriptP, addScript } from './page/document-head'
import { isMainWindow } from './page/main-window'
import { isPhoneApp } from './page/phone-app'
import { call } from './remote-function'

declare global {
  interface Window {
    /** Backend answers that the merchant's own server put into the page, by `cacheKey`. */
    pellmoraWidgetAPIResourceStorage?: Record<string, unknown>
  }
}

/** A backend answer that is fetched once for all windows of a page; null when that failed. */
export async function fetchAPI<Data>(url: string, data?: object): Promise<ApiResult<Data> | null> {
  return unpackAnswer((await fetchPackedAPI(url, data)) as ApiResult<Data> | Blob | null)
}

/** The same for whoever only hands it on, or asks so that it is there when another window does. */
export async function fetchPackedAPI(url: string, data?: object): Promise<ApiResult | Blob | null> {
  const key = data ? `${url}|${JSON.stringify(data)}` : url
  const held = window.pellmoraWidgetAPIResourceStorage?.[key]
  if (held) return readAnswer(JSON.stringify({ result: 0, data: held })) as ApiResult
  const source = { api: { url, data, cache_key: key }, packed: true }
  const answer = call('retrieveSourceContent', source) as Promise<ApiResult | Blob | null>
  // A refusal, too, is no answer: on a merchant's page nobody listens for failures.
  return answer.catch(() => null)
}

export async function fetchWebConfig(webId: string): Promise<WebConfig | undefined> {
  const answer = await fetchAPI<WebConfig>(`web_data/${webId}.json`)
  return succeeded(answer) ? answer?.data : undefined
}

/** The texts of files on the widget host, null for one that cannot be had. */
export function fetchResources(resources: string[]): Promise<(string | null)[]> {
  const texts = resources.map(script =>
    call('retrieveSourceContent', { script, packed: true }).then(unpackAnswer),
  )
  return Promise.all(texts) as Promise<(string | null)[]>
}

/**
 * Runs scripts in their order. Frames of a merchant's page get the texts from the SDK frame, which
 * fetches each once for all of them.
 */
export async function injectScripts(scripts: string[]) {
  if (isMainWindow() || isPhoneApp() || isInternetExplorerBrowser()) {
    for (const script of scripts) await addNeededScript(script)
  } else {
    const texts = await fetchResources(scripts)
    await addRawScriptP(texts.map(text => text ?? '').join(';\n\n\n'))
  }
}

/** Asks again for a script that the network lost: without it the page would stay empty. */
function addNeededScript(script: string): Promise<void> {
  return new Promise(resolve => {
    const add = () => addScript(script, resolve, () => setTimeout(add, 2000))
    add()
  })
}
