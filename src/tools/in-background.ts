import { logIfBug } from './bugs'

/**
 * For work that the caller needn't wait for, like statistics. If the work fails, the failure is logged if it
 * is a bug, and otherwise ignored. Without this function, the merchant's page would get an "unhandled
 * rejection". Callers that do wait for the returned promise still get the failure.
 */
export function inBackground<T>(work: Promise<T>): Promise<T> {
  work.catch(logIfBug)
  return work
}
