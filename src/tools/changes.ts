/**
 * Answers change what is on the screen, but who receives them (the backend client, the channel
 * between windows) knows no screens. They tell it here; whoever draws listens.
 */
const listeners = new Set<() => void>()

export function onChange(listener: () => void): () => void {
  listeners.add(listener)
  return () => listeners.delete(listener)
}

/** Called after an answer has been handed over and its own callbacks have run. */
export function announceChange(): void {
  for (const listener of listeners) listener()
}
