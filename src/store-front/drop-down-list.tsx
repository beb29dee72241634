import { Component, type ComponentChildren, createRef } from 'preact'
import { refresh } from '../view/refresh'

interface OpenListProps {
  onClose(): void
  children: ComponentChildren
  class: string
  id?: string
}

/** What is left free beside it at the page's edge, in px. */
const MARGIN = 8

/** A list that has opened over the page. A tap beside it and what opened it, or Escape, closes it. */
export class DropDownList extends Component<OpenListProps> {
  private readonly element = createRef<HTMLDivElement>()

  /** On the way down: a merchant's page, or a piece of ours, may keep its taps to itself. */
  override componentDidMount() {
    document.addEventListener('click', this.onEvent, true)
    document.addEventListener('keydown', this.onEvent, true)
    this.keepInPage()
  }

  /** It opens below what opened it, which may stand at the page's edge. */
  private keepInPage() {
    const list = this.element.current!
    const beyond = list.getBoundingClientRect().right - document.documentElement.clientWidth
    if (beyond > 0) list.style.marginLeft = `${-beyond - MARGIN}px`
  }

  override componentWillUnmount() {
    document.removeEventListener('click', this.onEvent, true)
    document.removeEventListener('keydown', this.onEvent, true)
  }

  private readonly onEvent = (event: Event) => {
    const list = this.element.current
    const isBeside = !list?.parentElement?.contains(event.target as Node)
    const isKey = event instanceof KeyboardEvent
    if (isKey ? event.key !== 'Escape' : !isBeside) return
    // Back to what has opened the list.
    if (isKey && list?.contains(document.activeElement))
      list.parentElement?.querySelector<HTMLElement>('button, input')?.focus()
    refresh()
    this.props.onClose()
  }

  render({ onClose: _, ...attributes }: OpenListProps) {
    return <div ref={this.element} {...attributes} />
  }
}
