import { Component, type ComponentChildren, createRef } from 'preact'
import { coverPage } from '../pieces/layer'
import { scrollToStart } from '../pieces/scroll-to-start'
import { StepBack } from '../pieces/step-back'
import { redraw } from '../view/redraw'
import type { MerchantCardBaseProps } from './merchant-card-base'

interface MerchantCardDraggerProps {
  /** Draws the card. `expansion` is for a button on the card that expands and collapses it. */
  children(expansion: NonNullable<MerchantCardBaseProps['expansion']>): ComponentChildren
}

/** Visible height of the collapsed card, in px. */
const COLLAPSED_HEIGHT = 142
/** In px: a drag upwards expands the card if it ends this far above the collapsed card. */
const EXPAND_DISTANCE = 10
/** In px: a drag downwards collapses the card if it ends this far below the top of the map. */
const COLLAPSE_DISTANCE = 54
/** In px: a shorter movement is a tap. */
const MIN_DRAG = 5

/** A store's card over a map. Shoppers expand and collapse it by dragging or tapping its upper part. */
export class MerchantCardDragger extends Component<MerchantCardDraggerProps> {
  private readonly element = createRef<HTMLDivElement>()
  private isExpanded = false
  private uncoverPage = () => {}
  /** The open card covers the page only where it is in sight: a merchant's page can be longer than the map. */
  private readonly sightObserver = new IntersectionObserver(entries => {
    this.uncoverPage()
    this.uncoverPage = entries.at(-1)?.isIntersecting ? coverPage() : () => {}
  })
  /** `willExpand` says whether the card will be expanded if the shopper lets go of it now. */
  private drag?: { startY: number; lastY: number; isMoving: boolean; willExpand: boolean }

  private readonly toggle = () => {
    this.isExpanded = !this.isExpanded
    const element = this.element.current!
    if (this.isExpanded) {
      this.sightObserver.observe(element)
      this.setMapInert(true)
      // The expanded card covers the whole map, whose top may be out of sight on a merchant's page.
      scrollToStart(element.parentElement!)
    } else {
      this.endCover()
      // The collapsed card shows its top, even if the shopper had scrolled down in it.
      element.scrollTop = 0
    }
  }

  private readonly startDrag = (event: PointerEvent) => {
    if (!isOnHandle(event) || event.button) return
    const { clientY } = event
    this.drag = { startY: clientY, lastY: clientY, isMoving: false, willExpand: this.isExpanded }
  }

  private readonly moveDrag = ({ clientY, pointerId }: PointerEvent) => {
    const { drag } = this
    const element = this.element.current!
    if (!drag || clientY === drag.lastY) return
    if (!drag.isMoving && Math.abs(clientY - drag.startY) < MIN_DRAG) return
    if (!drag.isMoving) element.setPointerCapture(pointerId)
    const { top, height } = element.parentElement!.getBoundingClientRect()
    const y = clientY - top
    drag.willExpand =
      clientY < drag.lastY
        ? y < height - COLLAPSED_HEIGHT - EXPAND_DISTANCE
        : y <= COLLAPSE_DISTANCE
    drag.lastY = clientY
    drag.isMoving = true
    element.style.transition = 'none'
    const startTop = this.isExpanded ? 0 : height - COLLAPSED_HEIGHT
    element.style.transform = `translateY(${Math.max(0, startTop + clientY - drag.startY)}px)`
  }

  private readonly endDrag = () => {
    const { drag } = this
    this.drag = undefined
    if (!drag?.isMoving) return
    const element = this.element.current!
    element.style.transition = ''
    element.style.transform = ''
    if (drag.willExpand !== this.isExpanded) this.toggle()
    // Browsers send a click after the drag, which must not press a button.
    element.addEventListener('click', cancelEvent, { capture: true, once: true })
    setTimeout(() => element.removeEventListener('click', cancelEvent, true))
    redraw()
  }

  /**
   * Adds the listeners here, not in `render()`: each event with a handler in `render()` draws the page again,
   * which is too slow while a finger moves.
   */
  override componentDidMount() {
    const element = this.element.current!
    element.addEventListener('pointerdown', this.startDrag)
    element.addEventListener('pointermove', this.moveDrag)
    element.addEventListener('pointerup', this.endDrag)
    element.addEventListener('pointercancel', this.endDrag)
    // Only for taps: keyboard users have a button on the card.
    element.addEventListener('click', event => {
      if (!isOnHandle(event)) return
      this.toggle()
      redraw()
    })
  }

  override componentWillUnmount() {
    this.endCover()
  }

  /** By keyboard, a shopper would reach the pins and the search behind the expanded card without seeing them. */
  private setMapInert(isInert: boolean) {
    const element = this.element.current!
    for (const other of element.parentElement!.children)
      if (other !== element) other.toggleAttribute('inert', isInert)
  }

  private endCover() {
    this.setMapInert(false)
    this.sightObserver.disconnect()
    this.uncoverPage()
    this.uncoverPage = () => {}
  }

  render({ children }: MerchantCardDraggerProps) {
    const { isExpanded } = this
    return (
      <div
        ref={this.element}
        class={`merchant-card-dragger ${isExpanded ? 'card-open' : 'card-closed'}`}
      >
        {isExpanded && <StepBack onBack={this.toggle} />}
        {children({ isExpanded, onToggle: this.toggle })}
      </div>
    )
  }
}

const isOnHandle = ({ target }: Event) =>
  (target as Element).closest('.merchant-draggable-element') !== null

function cancelEvent(event: Event) {
  event.stopPropagation()
  event.preventDefault()
}
