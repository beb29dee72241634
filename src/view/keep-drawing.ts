import { type Component, type ComponentChild, options } from 'preact'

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
  /** Takes what failed outside of rendering: constructors, life-cycle methods, refs. */
  __e(failure: unknown): void
}

const LAST = Symbol('what a component showed last')

interface Drawn extends Component {
  [LAST]?: ComponentChild
}

export function keepDrawing() {
  const hooks = options as unknown as AddOnHooks
  hooks.__r = ({ __c: component }) => {
    component.render = draw
  }
  hooks.__e = failure => console.error(failure)
}

/** Stands in for a component's own `render`. */
function draw(this: Drawn, props: object, state: object, context: unknown) {
  const { render } = this.constructor.prototype ?? {}
  try {
    // A function component is its instance's constructor, and is called as Preact calls it.
    this[LAST] = render
      ? render.call(this, props, state, context)
      : this.constructor(props, context)
  } catch (failure) {
    console.error(failure)
  }
  return this[LAST]
}
