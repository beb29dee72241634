/*
 * Makes the screens draw themselves again after each answer. The backend client and the calls between windows
 * call `announceChange` after an answer, and the code that draws the screens listens with `onChange`.
 */
const listeners = new Set<() => void>()

export function onAnyChange(listener: () => void): () => void {
  listeners.add(listener)
  return () => listeners.delete(listener)
}

/** To be called after the callbacks of an answer have run. */
export function announceChange(): void {
  for (const listener of listeners) listener()
}
