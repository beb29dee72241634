import { Component, type ComponentChildren, createRef } from 'preact'
import { recoverFocus } from '../pieces/recover-focus'
import { ScrollMemory } from './scroll-memory'

interface ScrollKeepingListProps {
  class?: string
  children: ComponentChildren
}

/**
 * List whose entries open other pages. When the shopper comes back, the list is scrolled as before,
 * and the focus is on the entry that was opened.
 */
export class ScrollKeepingList extends Component<ScrollKeepingListProps> {
  scrollTop = 0
  private readonly list = createRef<HTMLDivElement>()
  private scrollMemory?: ScrollMemory
  /** The button or link that was tapped last. */
  private openedElement?: Element | null

  override componentDidMount() {
    this.scrollMemory = new ScrollMemory(
      this.list.current!,
      () => this,
      () => {
        recoverFocus(this.openedElement as HTMLElement)
        this.openedElement?.scrollIntoView({ block: 'nearest', behavior: 'instant' })
      },
    )
  }

  override componentWillUnmount() {
    this.scrollMemory?.stop()
  }

  private readonly rememberOpenedElement = () => {
    this.openedElement = document.activeElement
  }

  render({ class: className, children }: ScrollKeepingListProps) {
    return (
      <div ref={this.list} class={className} onClickCapture={this.rememberOpenedElement}>
        {children}
      </div>
    )
  }
}
