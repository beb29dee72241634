/**
 * Stores texts in this browser, also beyond a reload. Some browsers refuse that, mostly to frames: then
 * the texts are kept in memory until the page closes.
 */
export const browserStorage = createTextStorage(() => localStorage)

/** Like `browserStorage`, but for this tab only. The texts are still there when a frame loads again. */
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

    /**
     * Reads a record that was stored as JSON. The record is empty if the stored text is no JSON: an older
     * version of our page may have stored the text in another format.
     */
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
