import type { ApiResult } from '../../client/api-result'
import { orvix } from '../../client/orvix'
import { packAnswer } from '../../tools/pack-answer'
import { register } from '../remote-function'
import type { SourceRequest } from '../remote-functions'
import { AnswerCache } from './answer-cache'
import { isEmbeddingAllowed } from './is-embedding-allowed'

declare global {
  interface Window {
    /** Texts that this frame's document has asked for, by path: what the frames of a page need first. */
    pellmoraAhead?: Record<string, Promise<string | undefined>>
  }
}

const texts = new AnswerCache<string>()
const answers = new AnswerCache<ApiResult>()

/** Fetches files and shared backend answers once for all windows of a page. */
export function provideSourceContent() {
  answerSourceContent()
  forgetWithShopper()
  for (const [path, text] of Object.entries(window.pellmoraAhead ?? {}))
    texts.get(addressOf(path), () => text)
}

/** Among what a store arranges, the backend marks a shopper's favourites: they come and go with her. */
function forgetWithShopper() {
  let known: string | null | undefined
  register('Customer_CustomerChanged', async customer => {
    const id = customer?.id ?? null
    if (known !== undefined && id !== known) answers.clear()
    known = id
  })
}

/** The same for a page without frames of its own, which need nothing in advance. */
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
