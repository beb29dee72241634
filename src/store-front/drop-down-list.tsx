import { Component, type ComponentChildren, createRef } from 'preact'
import { redraw } from '../view/redraw'

interface DropDownListProps {
  onClose(): void
  children: ComponentChildren
  class: string
  id?: string
}

const PAGE_MARGIN_PX = 8

/**
 * List that opens over the page, next to its button. The Escape key closes the list, and so does a tap
 * anywhere but on the list and its button.
 */
export class DropDownList extends Component<DropDownListProps> {
  private readonly element = createRef<HTMLDivElement>()

  /** Listens in the capture phase, because other code may stop events before they reach the document. */
  override componentDidMount() {
    document.addEventListener('click', this.closeIfDismissed, true)
    document.addEventListener('keydown', this.closeIfDismissed, true)
    this.keepInPage()
  }

  /** Moves the list to the left if it would reach beyond the page's right edge. */
  private keepInPage() {
    const list = this.element.current!
    const overflowPx = list.getBoundingClientRect().right - document.documentElement.clientWidth
    if (overflowPx > 0) list.style.marginLeft = `${-overflowPx - PAGE_MARGIN_PX}px`
  }

  override componentWillUnmount() {
    document.removeEventListener('click', this.closeIfDismissed, true)
    document.removeEventListener('keydown', this.closeIfDismissed, true)
  }

  private readonly closeIfDismissed = (event: Event) => {
    const list = this.element.current
    const isTapOutside = !list?.parentElement?.contains(event.target as Node)
    const isKeyEvent = event instanceof KeyboardEvent
    if (isKeyEvent ? event.key !== 'Escape' : !isTapOutside) return
    // The focus goes back to the button or search field to which the list belongs.
    if (isKeyEvent && list?.contains(document.activeElement))
      list.parentElement?.querySelector<HTMLElement>('button, input')?.focus()
    redraw()
    this.props.onClose()
  }

  render({ onClose: _, ...attributes }: DropDownListProps) {
    return <div ref={this.element} {...attributes} />
  }
}
