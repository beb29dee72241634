import { errorLog } from '../bridge/page/log'
import '../tools/late-scripts'
import { findElement } from './base-widget'
import { importWithRetry } from './import-with-retry'

type Made<Class> = Class extends new (...given: never[]) => infer Instance ? Instance : never

/**
 * Stands for a class that few merchants' pages use. The class's script loads when a page creates the first
 * instance. Until then the page can call the `methods`, which run once the script has loaded; after that the
 * object has all members of the real instance.
 *
 * The constructor's first argument must be the instance's place on the page: if the script doesn't load, the
 * shopper can try again there.
 */
export function lateClass<Class extends new (...given: never[]) => object>(
  load: () => Promise<Class>,
  methods: readonly ((keyof Made<Class> & string) | `on${string}`)[],
): Class {
  class Late {
    instance?: object
    readonly made: Promise<Record<string, (...given: unknown[]) => unknown>>

    constructor(...given: unknown[]) {
      this.made = importWithRetry(load, () => findElement(given[0] as string | Element)).then(
        Class => {
          this.instance = new Class(...(given as never[]))
          return this.instance as never
        },
      )
      this.made.catch(reason => errorLog('A part of the shop could not be made:', reason))
    }
  }
  for (const name of methods)
    Object.defineProperty(Late.prototype, name, {
      get(this: Late) {
        return async (...given: unknown[]) => (await this.made)[name]!(...given)
      },
      // Merchants' code can also write to a callback's setter: `picker.onChangeStore = …`.
      set(this: Late, callback: unknown) {
        void this.made.then(made => made[name]!(callback))
      },
    })
  const LateClass = new Proxy(Late, {
    construct: (_, given) => forwardToInstance(new Late(...given)),
  })
  return LateClass as unknown as Class
}

/**
 * Merchants' pages keep this object. As soon as the real instance exists, this object has all members of that
 * instance.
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
