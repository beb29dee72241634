/**
 * A long answer on its way from frame to frame. Browsers need tens of milliseconds for a message of
 * more than 16 kB, in each window that reads it; a Blob is handed on as it is.
 */
export function packAnswer(answer: unknown): Blob {
  // A field without a value is there all the same: a day on which a store is closed, say.
  return new Blob([JSON.stringify(answer, (_, value) => value ?? null)])
}
