import type { ApiResult } from '../client/api-result'
import { failureText } from '../client/failure-text'

/**
 * The reason why the backend has refused a request, like a wrong password. Undefined for other failures, like
 * a lost connection.
 */
export function refusalText(failure: unknown): string | undefined {
  return isBackendRefusal(failure) && failure.description ? failureText(failure) : undefined
}

export function isBackendRefusal(failure: unknown): failure is ApiResult {
  return typeof failure === 'object' && failure !== null && 'result' in failure
}
