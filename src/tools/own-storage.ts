/**
 * Texts that a window keeps for itself, beyond a reload. Browsers may refuse that, above all to a
 * frame; then they last as long as the window's page.
 */
const unkept = new Map<string, string>()

export const ownStorage = {
  fetch(key: string): string | undefined {
    try {
      return unkept.get(key) ?? localStorage.getItem(key) ?? undefined
    } catch {
      return undefined
    }
  },

  store(key: string, text: string): void {
    try {
      localStorage.setItem(key, text)
      unkept.delete(key)
    } catch {
      unkept.set(key, text)
    }
  },
}
