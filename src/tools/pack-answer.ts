/**
 * Packs a long answer for other windows. A browser needs tens of milliseconds to copy a message of more
 * than 16 kB into a window, but it passes a Blob on without copying.
 */
export function packAnswer(answer: unknown): Blob {
  // JSON leaves undefined fields out, but they can matter: on a day without hours the store is closed.
  return new Blob([JSON.stringify(answer, (_, value) => value ?? null)])
}
