import { type Component, type ComponentChild, options, type VNode } from 'preact'
import { logBug } from '../tools/bugs'

/**
 * A component that fails while it draws takes nothing else down: it goes on showing what it showed
 * before (nothing, if it never could), and is asked again at the next refresh. The failure goes to
 * the console.
 *
 * Preact by itself ends the whole draw at a failure that no component above catches, and leaves the
 * page half done. These are the hooks it has for add-ons, under the short names of its build.
 */
interface AddOnHooks {
  /** Called before a component renders. */
  __r?(drawn: { __c: Drawn }): void
  /**
   * Takes what fails outside of rendering: constructors, life-cycle methods, refs, and changes to a
   * document that was not as it had been left. What it was `before` is told when it is half done.
   */
  __e(failure: unknown, drawn: VNode, before?: VNode): void
}

const RENDER = Symbol('a component’s own render method')
const LAST = Symbol('what a component showed last')

interface Drawn extends Component {
  [RENDER]?: Component['render']
  [LAST]?: ComponentChild
}

export function keepDrawingAfterFailures() {
  const hooks = options as unknown as AddOnHooks
  hooks.__r = ({ __c: component }) => {
    if (component[RENDER]) return
    component[RENDER] = component.render
    component.render = draw
  }
  hooks.__e = (failure, drawn, before) => {
    logBug(failure)
    // With a key that nothing else has, it is made anew at the next refresh: translators and other
    // extensions move elements about, and what was half done would never change again.
    if (before) drawn.key = {}
  }
}

function draw(this: Drawn, ...given: Parameters<Component['render']>) {
  try {
    this[LAST] = this[RENDER]?.(...given)
  } catch (failure) {
    logBug(failure)
  }
  return this[LAST]
}
