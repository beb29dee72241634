/**
 * Stores texts in this browser. If the browser refuses that, which happens mostly in frames, the texts stay in
 * memory until the page closes.
 */
export const browserStorage = createTextStorage(() => localStorage)

/** Like `browserStorage`, but for this tab only. */
export const tabStorage = createTextStorage(() => sessionStorage)

function createTextStorage(storage: () => Storage) {
  const inMemory = new Map<string, string>()
  return {
    fetch(key: string): string | undefined {
      try {
        return inMemory.get(key) ?? storage().getItem(key) ?? undefined
      } catch {
        return undefined
      }
    },

    /** Reads a record that is stored as JSON. If there is none, the returned record is empty. */
    fetchRecord<Stored extends object>(key: string): Partial<Stored> {
      try {
        return Object(JSON.parse(this.fetch(key) ?? '{}'))
      } catch {
        return {}
      }
    },

    /** Stores a text, and returns whether it will still be there after a reload. */
    store(key: string, text: string): boolean {
      try {
        storage().setItem(key, text)
        inMemory.delete(key)
        return storage().getItem(key) === text
      } catch {
        inMemory.set(key, text)
        return false
      }
    },
  }
}
