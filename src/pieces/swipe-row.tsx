import { Component, type ComponentChildren, createRef } from 'preact'
import { ScrollButton } from './scroll-button'

interface SwipeRowProps {
  children: ComponentChildren
  class?: string
  /** The arrows' names. */
  back?: string
  next?: string
  /** How much of what shows stays in sight after an arrow, in px. */
  overlap?: number
}

/** A row that goes on beyond the window's edge. Where there is a pointer, arrows lead through it. */
export class SwipeRow extends Component<SwipeRowProps> {
  private readonly row = createRef<HTMLDivElement>()
  /** Told after a layout, when it costs nothing to ask for more. */
  private readonly sizes = new ResizeObserver(() => this.look())
  private readonly pieces = new MutationObserver(() => this.watch())
  private goesBack = false
  private goesOn = false

  override componentDidMount() {
    // Not as a view event: the whole page would be drawn again at every step of a swipe.
    this.row.current!.addEventListener('scroll', this.look, { passive: true })
    this.sizes.observe(this.row.current!)
    this.pieces.observe(this.row.current!, { childList: true })
    this.watch()
  }

  override componentWillUnmount() {
    // A browser tells of a scroll a frame later, when a tap may have led away from the row.
    this.row.current?.removeEventListener('scroll', this.look)
    this.sizes.disconnect()
    this.pieces.disconnect()
  }

  private watch() {
    for (const piece of this.row.current!.children) this.sizes.observe(piece)
  }

  /** Widths are rounded, so the last pixel says nothing. */
  private readonly look = () => {
    const { scrollLeft, scrollWidth, clientWidth } = this.row.current!
    const goesBack = scrollLeft > 1
    const goesOn = scrollLeft + clientWidth < scrollWidth - 1
    if (goesBack === this.goesBack && goesOn === this.goesOn) return
    this.goesBack = goesBack
    this.goesOn = goesOn
    const arrow = document.activeElement
    this.forceUpdate(() => {
      // At the row's end its arrow goes. Who pressed it goes on from the other one.
      if (arrow?.matches('.scroll-button') && !arrow.isConnected) this.arrow()?.focus()
    })
  }

  private arrow() {
    return this.row.current?.parentElement?.querySelector<HTMLElement>('.scroll-button')
  }

  private move(direction: 1 | -1) {
    const row = this.row.current!
    row.scrollBy({ left: direction * (row.clientWidth - (this.props.overlap ?? 0)) })
  }

  render({ children, class: className = '', back, next }: SwipeRowProps) {
    return (
      <div class={`pm-swipe-row ${className}`}>
        {this.goesBack && (
          <ScrollButton isBack label={back ?? 'Scroll Left'} onTap={() => this.move(-1)} />
        )}
        {this.goesOn && <ScrollButton label={next ?? 'Scroll Right'} onTap={() => this.move(1)} />}
        <div ref={this.row} class="scrollable-area pm-swipe">
          {children}
        </div>
      </div>
    )
  }
}
