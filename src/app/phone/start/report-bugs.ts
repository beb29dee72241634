import { logIfBug, onBug } from '../../../tools/bugs'
import { sendAppError } from './app-pings'

/** Reports each bug once to the backend, because nobody can read the console of a shopper's phone. */
export function reportBugs() {
  const reported = new Set<string>()
  onBug(bug => {
    if (reported.has(bug)) return
    reported.add(bug)
    sendAppError(bug)
  })
  addEventListener('error', ({ error }) => logIfBug(error))
  addEventListener('unhandledrejection', ({ reason }) => logIfBug(reason))
}
