/*
 * Has the screens drawn again after each answer. The backend client and the calls between windows
 * announce their answers here, without knowing any screen; the code that draws screens listens.
 */
const listeners = new Set<() => void>()

export function onChange(listener: () => void): () => void {
  listeners.add(listener)
  return () => listeners.delete(listener)
}

/** To be called after the callbacks of an answer have run. */
export function announceChange(): void {
  for (const listener of listeners) listener()
}
