import type { ApiResult } from '../../client/api-result'
import { orvix } from '../../client/orvix'
import { packAnswer } from '../../tools/pack-answer'
import { register } from '../remote-function'
import type { SourceRequest } from '../remote-functions'
import { AnswerCache } from './answer-cache'
import { isEmbeddingAllowed } from './is-embedding-allowed'

declare global {
  interface Window {
    /**
     * Files that the other frames of the page need first, by path. The SDK frame's document starts to load
     * them even before this script.
     */
    pellmoraAhead?: Record<string, Promise<string | undefined>>
  }
}

const texts = new AnswerCache<string>()
const answers = new AnswerCache<ApiResult>()

/** Loads files and shared backend answers once, for all windows of a merchant's page. */
export function provideSourceContent() {
  answerSourceContent()
  dropAnswersWithShopper()
  for (const [path, text] of Object.entries(window.pellmoraAhead ?? {}))
    texts.get(addressOf(path), () => text)
}

/**
 * Drops the backend's answers when another shopper signs in or the shopper signs out: in a store's
 * product lists the backend marks the shopper's favourites.
 */
function dropAnswersWithShopper() {
  let lastId: string | null | undefined
  register('Customer_CustomerChanged', async customer => {
    const id = customer?.id ?? null
    if (lastId !== undefined && id !== lastId) answers.clear()
    lastId = id
  })
}

/** Answers requests for files and shared backend answers, also in a window without an SDK frame. */
export function answerSourceContent() {
  register('retrieveSourceContent', async source => {
    const answer = await contentOf(source)
    return source.packed && answer ? packAnswer(answer) : answer
  })
}

async function contentOf(source: SourceRequest) {
  if ('script' in source) return textOf(source.script)
  if (!('api' in source)) return undefined
  if (!(await isEmbeddingAllowed())) throw new Error('This page may not ask the backend')
  const { url, data, cache_key } = source.api
  return answers.get(cache_key, () => orvix().getJSON(url, data))
}

function addressOf(path: string) {
  return new URL(path, location.origin).href
}

function textOf(path: string) {
  const url = addressOf(path)
  return texts.get(url, () => orvix()._getHTTP(url))
}
