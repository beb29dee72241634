/**
 * One instance a page, made on first use, replaceable before that:
 *
 *     export const storage = service(() => new StorageService())
 *     storage().fetch('current_merchant')
 *     storage.provide(() => new AppStorageService())   // a page's own kind, at its start
 */
export interface Service<T> {
  (): T
  provide(make: () => T): void
}

// @__NO_SIDE_EFFECTS__
export function service<T>(make: () => T): Service<T> {
  let made: { instance: T } | undefined
  const get = () => {
    made ??= { instance: make() }
    return made.instance
  }
  return Object.assign(get, {
    provide(other: () => T) {
      if (made) throw new Error('This service is in use already; provide its kind at page start.')
      make = other
    },
  })
}
