import { errorLog } from '../bridge/page/log'
import '../tools/later-parts'

type Made<Class> = Class extends new (...given: never[]) => infer Instance ? Instance : never

/**
 * For classes that few merchants' pages make: their script comes with the first one. `methods` are those
 * that such a page calls, none of them for its answer.
 */
export function lateClass<Class extends new (...given: never[]) => object>(
  load: () => Promise<Class>,
  methods: readonly ((keyof Made<Class> & string) | `on${string}`)[],
): Class {
  class Late {
    readonly made: Promise<Record<string, (...given: unknown[]) => unknown>>

    constructor(...given: unknown[]) {
      // A phone's connection may have dropped just this one script.
      this.made = load()
        .catch(load)
        .then(Class => new Class(...(given as never[])) as never)
      this.made.catch(reason => errorLog('A part of the shop did not come:', reason))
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
  return Late as unknown as Class
}
