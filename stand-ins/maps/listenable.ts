/** The base of all objects of the maps service that pages can listen to. */
export class Listenable {
  private readonly listeners = new Map<string, Set<() => void>>()

  addListener(event: string, listener: () => void): { remove(): void } {
    const listeners = this.listeners.get(event) ?? new Set()
    this.listeners.set(event, listeners.add(listener))
    return { remove: () => void listeners.delete(listener) }
  }

  emit(event: string): void {
    for (const listener of this.listeners.get(event) ?? []) listener()
  }
}
