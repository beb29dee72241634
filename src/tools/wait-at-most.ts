import { logIfBug } from './bugs'

/** Waits for some work, but at most the given time. Returns undefined if the work fails or takes longer. */
export function waitAtMost<Outcome>(
  milliseconds: number,
  work: Promise<Outcome>,
): Promise<Outcome | undefined> {
  return new Promise(resolve => {
    const timer = setTimeout(() => resolve(undefined), milliseconds)
    work
      .catch(logIfBug)
      .then(resolve)
      .finally(() => clearTimeout(timer))
  })
}
