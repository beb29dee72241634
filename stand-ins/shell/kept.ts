/** Values that a phone keeps for the app: here they lie in the browser's storage, under a name of their own. */
export function keptFor(kind: string) {
  const place = `phone ${kind}`
  const read = (): Record<string, string> => JSON.parse(localStorage.getItem(place) ?? '{}')
  return {
    get: (key: string): string | undefined => read()[key],

    /** Without a value it is forgotten. */
    set(key: string, value?: string): void {
      localStorage.setItem(place, JSON.stringify({ ...read(), [key]: value }))
    },

    startingWith(start: string): [name: string, value: string][] {
      return Object.entries(read())
        .filter(([key]) => key.startsWith(start))
        .map(([key, value]) => [key.slice(start.length), value])
    },

    clear: (): void => localStorage.removeItem(place),
  }
}
