/*
 * Our objects don't report their changes. Instead, `announceChange` says that anything on the page may have
 * changed. The backend client calls it after each answer, and so do the calls between windows. The code that
 * draws the screens listens with `onAnyChange`, and then draws them again.
 */
const listeners = new Set<() => void>()

/** Calls `listener` after each `announceChange()`. Returns the function that removes the listener. */
export function onAnyChange(listener: () => void): () => void {
  listeners.add(listener)
  return () => listeners.delete(listener)
}

/**
 * Calls all listeners. After an answer of the backend, call this only when the code that waited for the answer
 * has run, because that code changes what the screens show.
 */
export function announceChange(): void {
  for (const listener of listeners) listener()
}
