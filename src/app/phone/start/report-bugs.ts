import { logIfBug, onBug } from '../../../tools/bugs'
import { sendAppError } from './app-pings'

/** The makers of the app can't see the console of a shopper's phone. Each bug is reported once. */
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
