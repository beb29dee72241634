import { Component } from 'preact'
import { deepCopy, sameContent } from '../tools/same-content'
import { refresh } from './refresh'

interface ElementHostProps {
  /** The element's name. Whether it is defined already makes no difference. */
  name: string
  /** What scripts out there find it by. */
  id?: string
  /** Its properties: texts, records, lists, functions. */
  inputs?: Record<string, unknown>
  /** What to do at its own events; they tell something in their detail. */
  events?: Record<string, (detail: never) => void>
}

/**
 * Shows a custom element. Such elements come from another script and draw themselves: they know
 * nothing of this page's refresh, and look at an input only when it is another value than before.
 */
export class ElementHost extends Component<ElementHostProps> {
  private readonly element = document.createElement(this.props.name)
  private readonly handedOver = new Map<string, { value: unknown; content: unknown }>()
  private readonly callbacks = new Map<string, (...given: unknown[]) => unknown>()

  constructor(props: ElementHostProps) {
    super(props)
    if (props.id) this.element.id = props.id
    for (const name in props.events)
      this.element.addEventListener(name, event => {
        refresh()
        this.props.events?.[name]?.((event as CustomEvent<never>).detail)
      })
  }

  /** Made by hand, the element has its inputs before it comes into the page and begins its work. */
  private readonly place = (holder: Element | null) => {
    holder?.append(this.element)
  }

  override render() {
    for (const [name, value] of Object.entries(this.props.inputs ?? {}))
      this.handOver(name, typeof value === 'function' ? this.callbackOf(name) : value)
    return <div style="display: contents" ref={this.place} />
  }

  private handOver(name: string, value: unknown) {
    const last = this.handedOver.get(name)
    if (last && sameContent(value, last.content)) return
    // A record that the element has already would be no news to it, whatever has changed inside.
    const news = last && value === last.value ? renewed(value) : value
    this.handedOver.set(name, { value: news, content: deepCopy(value) })
    Object.assign(this.element, { [name]: news })
  }

  /** One function for the element's whole life, whatever the views make anew at each refresh. */
  private callbackOf(name: string) {
    const known = this.callbacks.get(name)
    if (known) return known
    const callback = (...given: unknown[]) => {
      refresh()
      const { [name]: current } = this.props.inputs ?? {}
      return typeof current === 'function' ? current(...given) : undefined
    }
    this.callbacks.set(name, callback)
    return callback
  }
}

function renewed(value: unknown) {
  return Array.isArray(value) ? [...value] : { ...(value as object) }
}
