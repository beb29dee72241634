import { logIfBug } from './bugs'

/** The result of some work, or undefined if the work fails or takes longer than the given time. */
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
