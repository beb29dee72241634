import { withTimeout } from './with-timeout'

/** Longest wait for the change before, in ms: a lost connection may never report a failure. */
const TIMEOUT = 10_000

/**
 * Sends changes one after another. Each is answered with the whole new state, so the answers must arrive
 * in order: otherwise an older state would replace a newer one.
 *
 *     private readonly changes = oneAfterAnother()
 *
 *     this.changes(() => send(address))
 */
export function oneAfterAnother() {
  let last: Promise<unknown> = Promise.resolve()
  return <Answer>(work: () => Promise<Answer>): Promise<Answer> => {
    const turn = last.then(work)
    last = withTimeout(TIMEOUT, turn)
    return turn
  }
}
