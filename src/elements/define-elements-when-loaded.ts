import { logBug } from '../tools/bugs'
import { defineElement, type ElementSpec } from './define-element'

/**
 * Defines the elements as soon as the document has loaded. A page that needs them earlier can dispatch
 * "PM-BootstrapCustomElements".
 */
export function defineElementsWhenLoaded(specs: readonly ElementSpec[]) {
  const start = () => {
    try {
      for (const spec of specs) defineElement(spec)
    } catch (failure) {
      logBug(failure)
    }
  }
  document.addEventListener('PM-BootstrapCustomElements', start)
  if (document.readyState === 'loading') document.addEventListener('DOMContentLoaded', start)
  else start()
}
