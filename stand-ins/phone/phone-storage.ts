/** Storage that the phone keeps for the app. Here it is an entry in the browser's local storage. */
export function phoneStorage(kind: string) {
  const storageKey = `phone ${kind}`
  const read = (): Record<string, string> => JSON.parse(localStorage.getItem(storageKey) ?? '{}')
  return {
    get: (key: string): string | undefined => read()[key],

    /** Stores a value under the key. Without a value it deletes the key. */
    set(key: string, value?: string): void {
      localStorage.setItem(storageKey, JSON.stringify({ ...read(), [key]: value }))
    },
  }
}
