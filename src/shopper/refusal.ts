import type { ApiResult } from '../client/api-result'
import { wordsFor } from '../client/words-for'

/**
 * The backend's own reason, if the failure is a refusal of what was sent. A lost connection says
 * nothing about a password.
 */
export function refusalIn(failure: unknown): string | undefined {
  return isRefusal(failure) && failure.description ? wordsFor(failure) : undefined
}

export function isRefusal(failure: unknown): failure is ApiResult {
  return typeof failure === 'object' && failure !== null && 'result' in failure
}
