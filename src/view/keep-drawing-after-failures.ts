import { type Component, type ComponentChild, options, type VNode } from 'preact'
import { logBug } from '../tools/bugs'

/**
 * Functions that Preact calls while it draws, if they are in its `options`. Preact's build has shortened the
 * names.
 */
interface PreactOptionHooks {
  /** "Render": called before a component renders. `__c` is the component. */
  __r?(drawn: { __c: DrawnComponent }): void
  /**
   * "Error": called if a component fails outside its `render` method, like in its constructor. `previous` is
   * what showed before the failed update.
   */
  __e(failure: unknown, drawn: VNode, previous?: VNode): void
}

const ORIGINAL_RENDER = Symbol('a component’s own render method')
const LAST_OUTPUT = Symbol('what a component showed last')

interface DrawnComponent extends Component {
  [ORIGINAL_RENDER]?: Component['render']
  [LAST_OUTPUT]?: ComponentChild
}

/**
 * From now on, a component that throws while it is drawn doesn't stop the rest of the page. The component keeps
 * showing what it showed before, the error is logged, and the next redraw draws the component again. Preact
 * alone would stop the whole drawing at such an error, and leave the page half drawn.
 */
export function keepDrawingAfterFailures() {
  const hooks = options as unknown as PreactOptionHooks
  hooks.__r = ({ __c: component }) => {
    if (component[ORIGINAL_RENDER]) return
    component[ORIGINAL_RENDER] = component.render
    component.render = renderOrKeepLastOutput
  }
  hooks.__e = (failure, drawn, previous) => {
    logBug(failure)
    // A new key makes Preact build the failed elements anew at the next redraw. If a browser's translator has
    // moved the old elements, each update of them could fail.
    if (previous) drawn.key = {}
  }
}

function renderOrKeepLastOutput(this: DrawnComponent, ...given: Parameters<Component['render']>) {
  try {
    this[LAST_OUTPUT] = this[ORIGINAL_RENDER]?.(...given)
  } catch (failure) {
    logBug(failure)
  }
  return this[LAST_OUTPUT]
}
