import { logIfBug } from './bugs'

/**
 * For work that the caller needn't wait for, like statistics. If it fails, only a bug is logged, and the
 * merchant's page gets no "unhandled rejection". Callers that do wait for the promise still get the failure.
 */
export function inBackground<T>(work: Promise<T>): Promise<T> {
  work.catch(logIfBug)
  return work
}
