import { logIfBug } from './bugs'

/** What comes of some work, or nothing when it fails or takes longer. */
export function withTimeout<Outcome>(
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
