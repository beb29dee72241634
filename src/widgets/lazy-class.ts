import { errorLog } from '../bridge/page/log'
import '../tools/late-scripts'
import { findElement } from './base-widget'
import { importWithRetry } from './import-with-retry'

type InstanceOf<Class> = Class extends new (...args: never[]) => infer Instance ? Instance : never

/**
 * Creates a placeholder for a class that few merchants' pages use. The real class loads when a page creates
 * the first instance. While it loads, the page can already call the `methods`, which run later.
 *
 * The constructor's first argument must be the element in which the instance shows, or its id. If the class
 * doesn't load, a button to try again appears there.
 */
export function lazyClass<Class extends new (...args: never[]) => object>(
  load: () => Promise<Class>,
  methods: readonly ((keyof InstanceOf<Class> & string) | `on${string}`)[],
): Class {
  class Placeholder {
    instance?: object
    readonly whenLoaded: Promise<Record<string, (...args: unknown[]) => unknown>>

    constructor(...args: unknown[]) {
      this.whenLoaded = importWithRetry(load, () => findElement(args[0] as string | Element)).then(
        Class => {
          this.instance = new Class(...(args as never[]))
          return this.instance as never
        },
      )
      this.whenLoaded.catch(reason => errorLog('A part of the shop could not be made:', reason))
    }
  }
  for (const name of methods)
    Object.defineProperty(Placeholder.prototype, name, {
      get(this: Placeholder) {
        return async (...args: unknown[]) => (await this.whenLoaded)[name]!(...args)
      },
      // Merchants' code can also set a callback by an assignment: `picker.onChangeStore = …`.
      set(this: Placeholder, callback: unknown) {
        void this.whenLoaded.then(instance => instance[name]!(callback))
      },
    })
  const LazyClass = new Proxy(Placeholder, {
    construct: (_, args) => forwardToInstance(new Placeholder(...args)),
  })
  return LazyClass as unknown as Class
}

/**
 * Creates the object that merchants' pages get. Reads and writes go to the placeholder at first, and to the
 * real instance as soon as it exists.
 */
function forwardToInstance(placeholder: { instance?: object }) {
  const target = () => placeholder.instance ?? placeholder
  return new Proxy(placeholder, {
    has: (_, name) => name in target(),
    set: (_, name, value) => Reflect.set(target(), name, value),
    get(_, name) {
      const member = Reflect.get(target(), name)
      return typeof member === 'function' ? member.bind(target()) : member
    },
  })
}
