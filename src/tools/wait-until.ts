import { onAnyChange } from './changes'
import { waitAtMost } from './wait-at-most'

/** Waits until a condition is met, or at most the given time. Checks it after each `announceChange()`. */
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
