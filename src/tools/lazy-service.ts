/**
 * A function that always returns the same object. The first call creates the object. Before that call, a page
 * can choose another object with `provide`:
 *
 *     export const cartStore = lazyService(() => new CartStore())
 *     cartStore().isForSale(product)
 *     cartStore.provide(() => new CartStore('Cart'))   // at the start of the phone app
 */
export interface LazyService<T> {
  (): T
  provide(make: () => T): void
}

// @__NO_SIDE_EFFECTS__
export function lazyService<T>(make: () => T): LazyService<T> {
  let created: { instance: T } | undefined
  const get = () => {
    created ??= { instance: make() }
    return created.instance
  }
  return Object.assign(get, {
    provide(replacement: () => T) {
      if (created)
        throw new Error('This service is in use already; provide its kind at page start.')
      make = replacement
    },
  })
}
