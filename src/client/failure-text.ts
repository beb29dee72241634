import { hasDeveloperMessage, logIfBug } from '../tools/bugs'
import type { PublicText } from '../tools/public-text'
import type { ApiResult } from './api-result'

/** Shown when a failure has no text for shoppers, like a lost connection or an HTTP status. */
const DEFAULT_FAILURE_TEXT = 'That did not work. Please check your connection and try again.'

/**
 * The text that tells the shopper why something failed. `failure` may be a refusal of the backend, a lost
 * request, an error or a text. A bug is logged, because the shopper can do nothing about it.
 */
export function failureText(failure: unknown): string {
  logIfBug(failure)
  if (hasDeveloperMessage(failure)) return DEFAULT_FAILURE_TEXT
  const { errors, description, message } = Object(failure) as Partial<ApiResult & Error>
  const reasons = [errors, description, message, failure].map(textOf)
  return reasons.find(Boolean) ?? DEFAULT_FAILURE_TEXT
}

/**
 * What analytics and the console may learn of a failure: the code of the backend's refusal, like "Refused: 8", or
 * the kind of an error. The backend's message can name the shopper.
 */
export function failureCode(failure: unknown): PublicText {
  const { result, name } = Object(failure)
  return (result === undefined ? (name ?? 'Failed') : `Refused: ${result}`) as PublicText
}

function textOf(reason: unknown): string {
  if (Array.isArray(reason)) return reason.map(textOf).filter(Boolean).join(' ')
  return typeof reason === 'string' ? reason.trim() : ''
}
