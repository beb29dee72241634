/** Replaces the storage that a phone keeps for the app by the browser's local storage. */
export function phoneStorage(kind: string) {
  const storageKey = `phone ${kind}`
  const read = (): Record<string, string> => JSON.parse(localStorage.getItem(storageKey) ?? '{}')
  return {
    get: (key: string): string | undefined => read()[key],

    /** Deletes the key if there is no value. */
    set(key: string, value?: string): void {
      localStorage.setItem(storageKey, JSON.stringify({ ...read(), [key]: value }))
    },
  }
}
