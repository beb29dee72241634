import { Component, type ComponentChildren, createRef } from 'preact'
import { ScrollButton } from './scroll-button'

interface SwipeRowProps {
  children: ComponentChildren
  class?: string
  /** The names of the two arrows, for screen readers. */
  backLabel?: string
  nextLabel?: string
  /** After a tap on an arrow, this much of what was visible is still visible. */
  keptInViewPx?: number
}

/** A row that can be swiped, because it is wider than the window. With a mouse, arrows scroll it. */
export class SwipeRow extends Component<SwipeRowProps> {
  private readonly row = createRef<HTMLDivElement>()
  private readonly sizeObserver = new ResizeObserver(() => this.updateArrows())
  private readonly childObserver = new MutationObserver(() => this.observeChildren())
  private canScrollBack = false
  private canScrollForward = false

  override componentDidMount() {
    // This listener isn't a prop in `render`, because the whole page is drawn again after each event that
    // Preact handles (see `redraw`): that would be many times during a swipe.
    this.row.current!.addEventListener('scroll', this.updateArrows, { passive: true })
    this.sizeObserver.observe(this.row.current!)
    this.childObserver.observe(this.row.current!, { childList: true })
    this.observeChildren()
  }

  override componentWillUnmount() {
    // Without this, a scroll event that arrives one frame late would look for a row that is removed.
    this.row.current?.removeEventListener('scroll', this.updateArrows)
    this.sizeObserver.disconnect()
    this.childObserver.disconnect()
  }

  private observeChildren() {
    for (const child of this.row.current!.children) this.sizeObserver.observe(child)
  }

  /** Shows an arrow only if the row can scroll that way. A difference of one pixel is only rounding. */
  private readonly updateArrows = () => {
    const { scrollLeft, scrollWidth, clientWidth } = this.row.current!
    const canScrollBack = scrollLeft > 1
    const canScrollForward = scrollLeft + clientWidth < scrollWidth - 1
    if (canScrollBack === this.canScrollBack && canScrollForward === this.canScrollForward) return
    this.canScrollBack = canScrollBack
    this.canScrollForward = canScrollForward
    const arrow = document.activeElement
    this.forceUpdate(() => {
      // The arrow that had the focus may be gone. Then the other arrow gets the focus.
      if (arrow?.matches('.scroll-button') && !arrow.isConnected) this.findShownArrow()?.focus()
    })
  }

  private findShownArrow() {
    return this.row.current?.parentElement?.querySelector<HTMLElement>('.scroll-button')
  }

  private move(direction: 1 | -1) {
    const row = this.row.current!
    row.scrollBy({ left: direction * (row.clientWidth - (this.props.keptInViewPx ?? 0)) })
  }

  render({ children, class: className = '', backLabel, nextLabel }: SwipeRowProps) {
    return (
      <div class={`pm-swipe-row ${className}`}>
        {this.canScrollBack && (
          <ScrollButton isBack label={backLabel ?? 'Scroll Left'} onTap={() => this.move(-1)} />
        )}
        {this.canScrollForward && (
          <ScrollButton label={nextLabel ?? 'Scroll Right'} onTap={() => this.move(1)} />
        )}
        <div ref={this.row} class="scrollable-area pm-swipe">
          {children}
        </div>
      </div>
    )
  }
}
