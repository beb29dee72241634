/**
 * Texts that a window keeps for itself, beyond a reload. Browsers may refuse that, above all to a
 * frame; then they last as long as the window's page.
 */
export const ownStorage = textsIn(() => localStorage)

/** The same for one tab, whose frames may be moved, and start anew. */
export const tabStorage = textsIn(() => sessionStorage)

function textsIn(storage: () => Storage) {
  const unkept = new Map<string, string>()
  return {
    fetch(key: string): string | undefined {
      try {
        return unkept.get(key) ?? storage().getItem(key) ?? undefined
      } catch {
        return undefined
      }
    },

    /** What was stored as JSON. Another build, or a crash, may have left something else. */
    fetchRecord<Stored extends object>(key: string): Partial<Stored> {
      try {
        return Object(JSON.parse(this.fetch(key) ?? '{}'))
      } catch {
        return {}
      }
    },

    /** Answers whether a reload will find it again. */
    store(key: string, text: string): boolean {
      try {
        storage().setItem(key, text)
        unkept.delete(key)
        return storage().getItem(key) === text
      } catch {
        unkept.set(key, text)
        return false
      }
    },
  }
}
