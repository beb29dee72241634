import type { ApiResult } from '../client/api-result'
import { failureText } from '../client/failure-text'

/**
 * The backend's reason, if it has refused what was sent. Other failures, like a lost connection,
 * don't mean that a password or a code was wrong.
 */
export function refusalText(failure: unknown): string | undefined {
  return isRefusal(failure) && failure.description ? failureText(failure) : undefined
}

export function isRefusal(failure: unknown): failure is ApiResult {
  return typeof failure === 'object' && failure !== null && 'result' in failure
}
