import { waitAtMost } from './wait-at-most'

/** In ms. The next request waits no longer: without a connection, the answer may never come. */
const ANSWER_TIMEOUT_MS = 10_000

/**
 * Creates a function that sends changes one after another: each change waits for the answer to the one
 * before. The backend answers each change with the whole new state. If the answers came in another order, an
 * older state would replace a newer one.
 *
 *     private readonly runInTurn = createSerialRunner()
 *
 *     this.runInTurn(() => send(address))
 */
export function createSerialRunner() {
  let last: Promise<unknown> = Promise.resolve()
  return <Answer>(work: () => Promise<Answer>): Promise<Answer> => {
    const turn = last.then(work)
    last = waitAtMost(ANSWER_TIMEOUT_MS, turn)
    return turn
  }
}
