import { Component, type ComponentChildren, createRef } from 'preact'
import { pellmoraWidget } from '../bridge/pellmora-widget'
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
  private lastTappedElement?: Element | null

  override componentDidMount() {
    this.scrollMemory = new ScrollMemory(
      this.list.current!,
      () => this,
      () => {
        recoverFocus(this.lastTappedElement as HTMLElement)
        // On a merchant's site, the page around the shop restores its scroll position itself.
        if (!pellmoraWidget.pageHistory)
          this.lastTappedElement?.scrollIntoView({ block: 'nearest', behavior: 'instant' })
      },
    )
  }

  override componentWillUnmount() {
    this.scrollMemory?.stop()
  }

  private readonly rememberTappedElement = () => {
    this.lastTappedElement = document.activeElement
  }

  render({ class: className, children }: ScrollKeepingListProps) {
    return (
      <div ref={this.list} class={className} onClickCapture={this.rememberTappedElement}>
        {children}
      </div>
    )
  }
}
