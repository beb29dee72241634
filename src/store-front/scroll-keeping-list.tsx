import { Component, type ComponentChildren, createRef } from 'preact'
import { recoverFocus } from '../pieces/recover-focus'
import { ScrollMemory } from './scroll-memory'

interface KeptListProps {
  class?: string
  children: ComponentChildren
}

/**
 * Holds a list that leads to pages of its own. Whoever comes back from one goes on where she was: as far
 * down, and with the focus on what she has opened.
 */
export class ScrollKeepingList extends Component<KeptListProps> {
  /** How far the list is scrolled. */
  place = 0
  private readonly list = createRef<HTMLDivElement>()
  private keptPlace?: ScrollMemory
  /** What led to the page that she opened last. */
  private opened?: Element | null

  override componentDidMount() {
    this.keptPlace = new ScrollMemory(
      this.list.current!,
      () => this,
      () => {
        recoverFocus(this.opened as HTMLElement)
        this.opened?.scrollIntoView({ block: 'nearest', behavior: 'instant' })
      },
    )
  }

  override componentWillUnmount() {
    this.keptPlace?.stop()
  }

  private readonly note = () => {
    this.opened = document.activeElement
  }

  render({ class: look, children }: KeptListProps) {
    return (
      <div ref={this.list} class={look} onClickCapture={this.note}>
        {children}
      </div>
    )
  }
}
