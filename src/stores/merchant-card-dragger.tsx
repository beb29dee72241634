import { Component, type ComponentChildren, createRef } from 'preact'
import { refresh } from '../view/refresh'
import type { MerchantCardProps } from './merchant-card'

interface MerchantCardDraggerProps {
  /** The card, which is given the way to open and close it. */
  children(toggle: NonNullable<MerchantCardProps['toggle']>): ComponentChildren
}

/** What shows of the closed card. */
const HEAD = 142
/** So far from where it rests the card has to be drawn to stay where it is let go. */
const MARGIN = 10
/** Drawn down from the top, it closes below this line. */
const TOP = 44
/** A finger that moves less has tapped. */
const TAP = 5

/** A store's card over a map: closed it shows its head, by which it is drawn up and down. */
export class MerchantCardDragger extends Component<MerchantCardDraggerProps> {
  private readonly element = createRef<HTMLDivElement>()
  private isOpen = false
  private drawn?: { from: number; last: number; isMoving: boolean; opens: boolean }

  private readonly toggle = () => {
    this.isOpen = !this.isOpen
    // The next opening begins with its head.
    if (!this.isOpen) this.element.current!.scrollTop = 0
  }

  private readonly take = (event: PointerEvent) => {
    if (!headOf(event) || event.button) return
    const { clientY } = event
    this.drawn = { from: clientY, last: clientY, isMoving: false, opens: this.isOpen }
  }

  private readonly draw = ({ clientY, pointerId }: PointerEvent) => {
    const { drawn } = this
    const element = this.element.current!
    if (!drawn || clientY === drawn.last) return
    if (!drawn.isMoving && Math.abs(clientY - drawn.from) < TAP) return
    if (!drawn.isMoving) element.setPointerCapture(pointerId)
    const { top, height } = element.parentElement!.getBoundingClientRect()
    const place = clientY - top
    drawn.opens = clientY < drawn.last ? place < height - HEAD - MARGIN : place <= TOP + MARGIN
    drawn.last = clientY
    drawn.isMoving = true
    element.style.transition = 'none'
    const rest = this.isOpen ? 0 : height - HEAD
    element.style.transform = `translateY(${Math.max(0, rest + clientY - drawn.from)}px)`
  }

  private readonly letGo = () => {
    const { drawn } = this
    this.drawn = undefined
    if (!drawn?.isMoving) return
    const element = this.element.current!
    element.style.transition = ''
    element.style.transform = ''
    if (drawn.opens !== this.isOpen) this.toggle()
    // Where it has ended, the finger has tapped on nothing.
    element.addEventListener('click', stop, { capture: true, once: true })
    setTimeout(() => element.removeEventListener('click', stop, true))
    refresh()
  }

  /** A finger's way has many steps, and none of them changes what is drawn. */
  override componentDidMount() {
    const element = this.element.current!
    element.addEventListener('pointerdown', this.take)
    element.addEventListener('pointermove', this.draw)
    element.addEventListener('pointerup', this.letGo)
    element.addEventListener('pointercancel', this.letGo)
    // The head's own button is there for the keyboard.
    element.addEventListener('click', event => {
      if (!headOf(event)) return
      this.toggle()
      refresh()
    })
  }

  render({ children }: MerchantCardDraggerProps) {
    const { isOpen } = this
    return (
      <div
        ref={this.element}
        class={`merchant-card-dragger ${isOpen ? 'card-open' : 'card-closed'}`}
      >
        {children({ isOpen, onToggle: this.toggle })}
      </div>
    )
  }
}

const headOf = ({ target }: Event) => (target as Element).closest('.merchant-draggable-element')

function stop(event: Event) {
  event.stopPropagation()
  event.preventDefault()
}
