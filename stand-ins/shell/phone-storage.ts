/** What a phone keeps for the app: here it lies in the browser's storage, under a name of its own. */
export function phoneStorage(kind: string) {
  const place = `phone ${kind}`
  const read = (): Record<string, string> => JSON.parse(localStorage.getItem(place) ?? '{}')
  return {
    get: (key: string): string | undefined => read()[key],

    /** Without a value it is forgotten. */
    set(key: string, value?: string): void {
      localStorage.setItem(place, JSON.stringify({ ...read(), [key]: value }))
    },
  }
}
