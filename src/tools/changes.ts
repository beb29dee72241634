/*
 * Most objects that the screens show don't report their changes. Instead, `announceChange` says that anything
 * on the page may have changed, and the screens are drawn again. It is called after each answer of the backend,
 * for example.
 */
const listeners = new Set<() => void>()

/** Calls `listener` after each `announceChange()`. Returns the function that removes the listener. */
export function onAnyChange(listener: () => void): () => void {
  listeners.add(listener)
  return () => listeners.delete(listener)
}

/**
 * After an answer of the backend, call this only when the code that waited for the answer has run: that code
 * changes what the screens show.
 */
export function announceChange(): void {
  for (const listener of listeners) listener()
}
