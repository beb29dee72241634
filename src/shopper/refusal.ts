import type { ApiResult } from '../client/api-result'
import { failureText } from '../client/failure-text'

/**
 * The backend's own reason, if the failure is a refusal of what was sent. A lost connection says
 * nothing about a password.
 */
export function refusalText(failure: unknown): string | undefined {
  return isRefusal(failure) && failure.description ? failureText(failure) : undefined
}

export function isRefusal(failure: unknown): failure is ApiResult {
  return typeof failure === 'object' && failure !== null && 'result' in failure
}
