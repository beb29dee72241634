import { errorLog } from '../bridge/page/log'
import '../tools/late-scripts'
import { findElement } from './base-widget'
import { importWithRetry } from './import-with-retry'

type Made<Class> = Class extends new (...given: never[]) => infer Instance ? Instance : never

/**
 * For classes that few merchants' pages make: their script comes with the first one. `methods` are those
 * that such a page may call before that; from then on it has the instance itself. Its first argument is its
 * place on the page, where the shopper can ask for it again when it does not come.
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
      // A widget's callbacks may be given or written: `onCloseUs = …`.
      set(this: Late, callback: unknown) {
        void this.made.then(made => made[name]!(callback))
      },
    })
  const Opened = new Proxy(Late, { construct: (_, given) => withInstance(new Late(...given)) })
  return Opened as unknown as Class
}

/** Pages keep what they have made, and ask it later for what it has become. */
function withInstance(late: { instance?: object }) {
  const home = () => late.instance ?? late
  return new Proxy(late, {
    has: (_, name) => name in home(),
    set: (_, name, value) => Reflect.set(home(), name, value),
    get(_, name) {
      const member = Reflect.get(home(), name)
      return typeof member === 'function' ? member.bind(home()) : member
    },
  })
}
