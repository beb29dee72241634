import { onAnyChange } from './changes'
import { waitAtMost } from './wait-at-most'

/**
 * Waits until a condition is met, or at most the given time. The condition is checked each time that anything
 * on the page may have changed.
 */
export async function waitUntil(isMet: () => boolean, milliseconds: number): Promise<void> {
  if (isMet()) return
  let stopListening = () => {}
  const met = new Promise<void>(resolve => {
    stopListening = onAnyChange(() => {
      if (isMet()) resolve()
    })
  })
  await waitAtMost(milliseconds, met)
  stopListening()
}
