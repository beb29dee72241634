/** What the maps service's objects have in common: one may listen to them. */
export class Listenable {
  private readonly listeners = new Map<string, Set<() => void>>()

  addListener(event: string, listener: () => void): { remove(): void } {
    const found = this.listeners.get(event) ?? new Set()
    this.listeners.set(event, found.add(listener))
    return { remove: () => void found.delete(listener) }
  }

  emit(event: string): void {
    for (const listener of this.listeners.get(event) ?? []) listener()
  }
}
