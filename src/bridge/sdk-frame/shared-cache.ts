import type { ApiResult } from '../../client/api-result'
import { orvix } from '../../client/orvix'
import { packAnswer } from '../../tools/pack-answer'
import { register } from '../remote-function'
import type { CacheRequest } from '../remote-functions'
import { AnswerCache } from './answer-cache'
import { isEmbeddingAllowed } from './is-embedding-allowed'

declare global {
  interface Window {
    /**
     * Files that the other frames of the page need first, by path. The SDK frame's document starts to load
     * them even before this script.
     */
    pellmoraPreloadedFiles?: Record<string, Promise<string | undefined>>
  }
}

const fileTexts = new AnswerCache<string>()
const backendAnswers = new AnswerCache<ApiResult>()

/**
 * Starts the SDK frame's cache of files and backend answers. Each is loaded only once for all windows of a
 * merchant's page.
 */
export function startSharedCache() {
  answerCacheRequests()
  dropAnswersOnShopperChange()
  for (const [path, text] of Object.entries(window.pellmoraPreloadedFiles ?? {}))
    fileTexts.get(toFullUrl(path), () => text)
}

/**
 * Drops the backend's answers when another shopper signs in or the shopper signs out: in a store's
 * product lists the backend marks the shopper's favourites.
 */
function dropAnswersOnShopperChange() {
  let lastId: string | null | undefined
  register('Customer_CustomerChanged', async customer => {
    const id = customer?.id ?? null
    if (lastId !== undefined && id !== lastId) backendAnswers.clear()
    lastId = id
  })
}

/** Answers calls that ask for a file or for a shared backend answer. */
export function answerCacheRequests() {
  register('retrieveSourceContent', async source => {
    const answer = await getFromCache(source)
    return source.packed && answer ? packAnswer(answer) : answer
  })
}

async function getFromCache(source: CacheRequest) {
  if ('script' in source) return getFileText(source.script)
  if (!('api' in source)) return undefined
  if (!(await isEmbeddingAllowed())) throw new Error('This page may not ask the backend')
  const { url, data, cache_key } = source.api
  return backendAnswers.get(cache_key, () => orvix().getJSON(url, data))
}

function toFullUrl(path: string) {
  return new URL(path, location.origin).href
}

function getFileText(path: string) {
  const url = toFullUrl(path)
  return fileTexts.get(url, () => orvix()._getHTTP(url))
}
