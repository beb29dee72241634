import { Component, type ComponentChildren, createRef } from 'preact'
import { refresh } from '../view/refresh'

interface OpenListProps {
  onClose(): void
  children: ComponentChildren
  class: string
  id?: string
}

/** A list that has opened over the page. A tap beside it and what opened it, or Escape, closes it. */
export class OpenList extends Component<OpenListProps> {
  private readonly element = createRef<HTMLDivElement>()

  /** On the way down: a merchant's page, or a piece of ours, may keep its taps to itself. */
  override componentDidMount() {
    document.addEventListener('click', this.onEvent, true)
    document.addEventListener('keydown', this.onEvent, true)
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
