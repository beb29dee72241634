import { logBug } from '../tools/bugs'
import { defineElement, type ElementSpec } from './define-element'

/**
 * Defines elements when the document has loaded, and again when the page dispatches
 * "PM-BootstrapCustomElements". Names that are already defined are skipped.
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
