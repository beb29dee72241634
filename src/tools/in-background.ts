import { logIfBug } from './bugs'

/**
 * For work that nobody has to wait for, like statistics: its failure reaches whoever does wait, and
 * otherwise ends here instead of in the console of a merchant's page. Only bugs are logged.
 */
export function inBackground<T>(work: Promise<T>): Promise<T> {
  work.catch(logIfBug)
  return work
}
