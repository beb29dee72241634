import '../../tools/late-scripts'
import { inBackground } from '../../tools/in-background'

type Methods = Record<string | symbol, (...args: unknown[]) => unknown>

/**
 * Loads a class that reports events, and creates an instance. The returned object passes all calls on to this
 * instance, in their order, as soon as it exists. No shopper waits for reports, so this code can come late.
 */
export function lateProvider<Provider extends object>(
  load: () => Promise<new () => Provider>,
): Provider {
  // Tries a second time, because a phone's connection can lose a single script.
  const provider = inBackground(
    load()
      .catch(load)
      .then(Provider => new Provider() as Methods),
  )
  return new Proxy({} as Provider, {
    get:
      (_, name) =>
      (...args: unknown[]) =>
        void inBackground(provider.then(loaded => loaded[name]!(...args))),
  })
}
