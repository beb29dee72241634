/**
 * Packs a backend answer or the text of a file, to send it to another window. Browsers need tens of
 * milliseconds to copy a message of more than 16 kB, but they pass a Blob on without copying.
 */
export function packIntoBlob(answer: unknown): Blob {
  // JSON would leave undefined fields out, so they are sent as null. They can matter: among opening hours,
  // `sun: undefined` means that the store is closed on Sundays.
  return new Blob([JSON.stringify(answer, (_, value) => value ?? null)])
}
