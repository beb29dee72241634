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
    /**
     * Backend answers that the merchant's own server has put into the page, so that we needn't request them.
     * The key is the request: "merchants/12.json", or with the request's data
     * "merchants/12.json|{"short":true}".
     */
    pellmoraWidgetAPIResourceStorage?: Record<string, unknown>
  }
}

/**
 * A backend answer, which is requested only once for a merchant's page and all of its frames. Null if the
 * request failed.
 */
export async function fetchAPI<Data>(url: string, data?: object): Promise<ApiResult<Data> | null> {
  return unpackAnswer((await fetchAPIAsBlob(url, data)) as ApiResult<Data> | Blob | null)
}

/**
 * Like `fetchAPI`, but a long answer is "packed": it is a Blob with the answer's JSON, which browsers pass to
 * another window without copying it. For code that doesn't read the answer itself, but passes it on to
 * another window, or loads it early.
 */
export async function fetchAPIAsBlob(url: string, data?: object): Promise<ApiResult | Blob | null> {
  const key = data ? `${url}|${JSON.stringify(data)}` : url
  const provided = window.pellmoraWidgetAPIResourceStorage?.[key]
  if (provided) return readAnswer(JSON.stringify({ result: 0, data: provided })) as ApiResult
  const source = { api: { url, data, cache_key: key }, packed: true }
  const answer = call('retrieveSourceContent', source) as Promise<ApiResult | Blob | null>
  // Callers on a merchant's page don't handle failures, so they get null for a refused call, too.
  return answer.catch(() => null)
}

/** The configuration of a merchant's site: its stores, colours and texts. */
export async function fetchWebConfig(webId: string): Promise<WebConfig | undefined> {
  const answer = await fetchAPI<WebConfig>(`web_data/${webId}.json`)
  return succeeded(answer) ? answer?.data : undefined
}

/** The texts of some of our own files, like scripts. The text is null for a file that failed to load. */
export function fetchResources(resources: string[]): Promise<(string | null)[]> {
  const texts = resources.map(script =>
    call('retrieveSourceContent', { script, packed: true }).then(unpackAnswer),
  )
  return Promise.all(texts) as Promise<(string | null)[]>
}

/**
 * Runs scripts in the given order. A frame on a merchant's page gets their texts from the SDK frame,
 * which loads each script once for all frames.
 */
export async function injectScripts(scripts: string[]) {
  if (isMainWindow() || isPhoneApp() || isInternetExplorerBrowser()) {
    for (const script of scripts) await addScriptWithRetries(script)
  } else {
    const texts = await fetchResources(scripts)
    await addRawScriptP(texts.map(text => text ?? '').join(';\n\n\n'))
  }
}

/** Adds a script, and tries again until it loads: without it the page would stay empty. */
function addScriptWithRetries(script: string): Promise<void> {
  return new Promise(resolve => {
    const add = () => addScript(script, resolve, () => setTimeout(add, 2000))
    add()
  })
}
