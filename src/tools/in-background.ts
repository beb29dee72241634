import { logIfBug } from './bugs'

/**
 * For work that the caller needn't wait for, like statistics. If the work fails because of a bug, the bug is
 * logged. Other failures, like a lost connection, are ignored.
 *
 * Without this function, the merchant's page would get an "unhandled rejection". Callers that do wait for the
 * returned promise still get the failure.
 */
export function inBackground<T>(work: Promise<T>): Promise<T> {
  work.catch(logIfBug)
  return work
}
