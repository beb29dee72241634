import { type ApiResult, succeeded } from '../client/api-result'
import { readAnswer } from '../client/read-answer'
import type { WebConfig } from '../client/records/site-config'
import { unpackBlob } from '../tools/unpack-blob'
import { isInternetExplorerBrowser } from './page/browser'
import { addRawScriptP, addScript } from './page/document-head'
import { isMainWindow } from './page/main-window'
import { isPhoneApp } from './page/phone-app'
import { call } from './remote-function'

declare global {
  interface Window {
    /**
     * Backend answers that the merchant's server has put into the page, so that we needn't request them. The
     * keys are like "merchants/12.json", or "merchants/12.json|{"short":true}" for a request with data.
     */
    pellmoraWidgetAPIResourceStorage?: Record<string, unknown>
  }
}

/**
 * Requests a backend answer, but only once for a merchant's page and all of its frames. Null if the request
 * failed.
 */
export async function fetchAPI<Data>(url: string, data?: object): Promise<ApiResult<Data> | null> {
  return unpackBlob((await fetchAPIOrBlob(url, data)) as ApiResult<Data> | Blob | null)
}

/**
 * Like `fetchAPI`, but an answer from the SDK frame stays a Blob with JSON. Browsers can send a Blob to
 * another window without copying it.
 */
export async function fetchAPIOrBlob(url: string, data?: object): Promise<ApiResult | Blob | null> {
  const key = data ? `${url}|${JSON.stringify(data)}` : url
  const provided = window.pellmoraWidgetAPIResourceStorage?.[key]
  if (provided) return readAnswer(JSON.stringify({ result: 0, data: provided })) as ApiResult
  const source = { api: { url, data, cache_key: key }, packed: true }
  const answer = call('retrieveSourceContent', source) as Promise<ApiResult | Blob | null>
  // Callers on a merchant's page don't handle errors, so they get null instead.
  return answer.catch(() => null)
}

/** Loads the configuration of a merchant's site: its stores, colours and texts. */
export async function fetchWebConfig(webId: string): Promise<WebConfig | undefined> {
  const answer = await fetchAPI<WebConfig>(`web_data/${webId}.json`)
  return succeeded(answer) ? answer?.data : undefined
}

/** Loads the texts of files, like our scripts. A file that fails to load gives null. */
export function fetchResources(resources: string[]): Promise<(string | null)[]> {
  const texts = resources.map(script =>
    call('retrieveSourceContent', { script, packed: true }).then(unpackBlob),
  )
  return Promise.all(texts) as Promise<(string | null)[]>
}

/**
 * Runs scripts in the given order. Frames on a merchant's page get the scripts from a cache, so that each
 * script loads only once.
 */
export async function injectScripts(scripts: string[]) {
  if (isMainWindow() || isPhoneApp() || isInternetExplorerBrowser()) {
    for (const script of scripts) await addScriptWithRetries(script)
  } else {
    const texts = await fetchResources(scripts)
    await addRawScriptP(texts.map(text => text ?? '').join(';\n\n\n'))
  }
}

/** Adds a script, and tries again until it loads. Without the script the page would stay empty. */
function addScriptWithRetries(script: string): Promise<void> {
  return new Promise(resolve => {
    const add = () => addScript(script, resolve, () => setTimeout(add, 2000))
    add()
  })
}
