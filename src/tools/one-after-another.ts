import { withTimeout } from './with-timeout'

/** A connection can be lost without a word: what comes next does not wait for its end. */
const PATIENCE = 10_000

/**
 * For changes that are each answered with the whole new state: the next one is sent when the one
 * before has been answered, so that the last answer is also the newest.
 *
 *     this.changes(() => send(address))
 */
export function oneAfterAnother() {
  let last: Promise<unknown> = Promise.resolve()
  return <Answer>(work: () => Promise<Answer>): Promise<Answer> => {
    const turn = last.then(work)
    last = withTimeout(PATIENCE, turn)
    return turn
  }
}
