import { logBug } from '../tools/bugs'
import { defineElement, type ElementSpec } from './define-element'

/**
 * Defines elements once the document is there, and again whenever a page asks for it with the event
 * "PM-BootstrapCustomElements". Names that are taken stay as they are.
 */
export function startElements(specs: readonly ElementSpec[]) {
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
