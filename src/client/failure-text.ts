import { isTechnical, logIfBug } from '../tools/bugs'
import type { ApiResult } from './api-result'

/** For what was not written for people: a lost connection, a status, nothing at all. */
const NO_REASON = 'That did not work. Please check your connection and try again.'

/**
 * What to tell the shopper about a failure of any kind: a refusal of the backend, a request without
 * an answer, an error, a text. A bug is logged, because she can do nothing about it.
 */
export function failureText(failure: unknown): string {
  logIfBug(failure)
  if (isTechnical(failure)) return NO_REASON
  const { errors, description, message } = Object(failure) as Partial<ApiResult & Error>
  const reasons = [errors, description, message, failure].map(textOf)
  return reasons.find(Boolean) ?? NO_REASON
}

function textOf(reason: unknown): string {
  if (Array.isArray(reason)) return reason.map(textOf).filter(Boolean).join(' ')
  return typeof reason === 'string' ? reason.trim() : ''
}
