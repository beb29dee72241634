import type { ApiResult } from '../../client/api-result'
import { orvix } from '../../client/orvix'
import { packIntoBlob } from '../../tools/pack-into-blob'
import { register } from '../remote-function'
import type { CacheRequest } from '../remote-functions'
import { AnswerCache } from './answer-cache'
import { isEmbeddingAllowed } from './is-embedding-allowed'

declare global {
  interface Window {
    /**
     * The texts of files that our other frames need first, by path. The SDK frame's page starts to load them
     * before its scripts.
     */
    pellmoraPreloadedFiles?: Record<string, Promise<string | undefined>>
    /** The paths of the files that they need next, in groups that load one after the other. */
    pellmoraLaterFiles?: string[][]
  }
}

const fileTexts = new AnswerCache<string>()
const backendAnswers = new AnswerCache<ApiResult>()

/** Starts the cache from which all our frames on a merchant's page get scripts and backend answers. */
export function startSharedCache() {
  registerCacheHandler()
  dropAnswersOnShopperChange()
  for (const [path, text] of Object.entries(window.pellmoraPreloadedFiles ?? {}))
    fileTexts.get(toFullUrl(path), () => text)
}

/** Empties the cache of backend answers: they can depend on the site's key. */
export function dropBackendAnswers() {
  backendAnswers.clear()
}

/**
 * Empties the cache of backend answers when a shopper signs in or out, because the answers mark the shopper's
 * favourite products.
 */
function dropAnswersOnShopperChange() {
  let lastId: string | null | undefined
  register('Customer_CustomerChanged', async customer => {
    const id = customer?.id ?? null
    if (lastId !== undefined && id !== lastId) dropBackendAnswers()
    lastId = id
  })
}

/** Answers calls of other frames that ask for a file or a backend answer from the cache. */
export function registerCacheHandler() {
  register('retrieveSourceContent', async source => {
    const answer = await getFromCache(source)
    return source.packed && answer ? packIntoBlob(answer) : answer
  })
}

async function getFromCache(source: CacheRequest) {
  void loadLaterFiles()
  if ('script' in source) return getFileText(source.script)
  if (!('api' in source)) return undefined
  if (!(await isEmbeddingAllowed())) throw new Error('This page may not ask the backend')
  const { url, data, cache_key } = source.api
  return backendAnswers.get(cache_key, () => orvix().getJSON(url, data))
}

/**
 * Loads the files that our other frames need next, if that hasn't begun yet. They come over the connection of
 * this frame's document. The requests of `getFileText` carry no cookies, so browsers would first open another
 * connection.
 */
async function loadLaterFiles() {
  const load = (path: string) =>
    fileTexts.get(toFullUrl(path), async () => {
      const answer = await fetch(`/${path}`, { priority: 'low' })
      return answer.ok ? answer.text() : undefined
    })
  for (const group of window.pellmoraLaterFiles?.splice(0) ?? []) await Promise.all(group.map(load))
}

function toFullUrl(path: string) {
  return new URL(path, location.origin).href
}

function getFileText(path: string) {
  const url = toFullUrl(path)
  return fileTexts.get(url, () => orvix()._getHTTP(url))
}
