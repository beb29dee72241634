import { Component } from 'preact'
import { deepCopy, sameContent } from '../tools/same-content'
import { redraw } from './redraw'

interface ElementHostProps {
  /** The element's name. The script that defines it may load later. */
  name: string
  /** The id by which merchants' scripts find the element. */
  id?: string
  /** The element's properties: texts, records, lists, functions. */
  inputs?: Record<string, unknown>
  /** Handlers for the element's own events. Each gets the event's `detail`. */
  events?: Record<string, (detail: never) => void>
}

/**
 * Shows a custom element inside a view. The element draws itself, but only when one of its inputs is set to
 * another value. So if fields of a record have changed, the element gets another object.
 */
export function ElementHost(props: ElementHostProps) {
  // With the same key, Preact would keep the old element when the view shows another one in its place.
  return <HostedElement key={props.name} {...props} />
}

class HostedElement extends Component<ElementHostProps> {
  private readonly element = document.createElement(this.props.name)
  /** The inputs that the element has got so far, each with a copy of its content at that time. */
  private readonly sentInputs = new Map<string, { value: unknown; content: unknown }>()
  private readonly callbacks = new Map<string, (...given: unknown[]) => unknown>()

  constructor(props: ElementHostProps) {
    super(props)
    if (props.id) this.element.id = props.id
    for (const name in props.events)
      this.element.addEventListener(name, event => {
        redraw()
        this.props.events?.[name]?.((event as CustomEvent<never>).detail)
      })
  }

  /** Runs after `render` has set the element's inputs, because the element reads them when it is added. */
  private readonly addToPage = (holder: Element | null) => {
    holder?.append(this.element)
  }

  override render() {
    for (const [name, value] of Object.entries(this.props.inputs ?? {}))
      this.sendInput(name, typeof value === 'function' ? this.callbackOf(name) : value)
    return <div style="display: contents" ref={this.addToPage} />
  }

  private sendInput(name: string, value: unknown) {
    const last = this.sentInputs.get(name)
    if (last && sameContent(value, last.content)) return
    // The element ignores a record that it already has, even if the record has changed inside.
    const next = last && value === last.value ? shallowCopy(value) : value
    this.sentInputs.set(name, { value: next, content: deepCopy(value) })
    Object.assign(this.element, { [name]: next })
  }

  /**
   * Views make new functions at each redraw. The element keeps the first function that it got, which calls
   * the newest one.
   */
  private callbackOf(name: string) {
    const known = this.callbacks.get(name)
    if (known) return known
    const callback = (...given: unknown[]) => {
      redraw()
      const { [name]: current } = this.props.inputs ?? {}
      return typeof current === 'function' ? current(...given) : undefined
    }
    this.callbacks.set(name, callback)
    return callback
  }
}

function shallowCopy(value: unknown) {
  return Array.isArray(value) ? [...value] : { ...(value as object) }
}
