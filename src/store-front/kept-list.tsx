import { Component, type ComponentChildren, createRef } from 'preact'
import { catchFocus } from '../pieces/catch-focus'
import { KeptPlace } from './kept-place'

interface KeptListProps {
  class?: string
  children: ComponentChildren
}

/**
 * Holds a list that leads to pages of its own. Whoever comes back from one goes on where she was: as far
 * down, and with the focus on what she has opened.
 */
export class KeptList extends Component<KeptListProps> {
  /** How far the list is scrolled. */
  place = 0
  private readonly list = createRef<HTMLDivElement>()
  private keptPlace?: KeptPlace
  /** What led to the page that she opened last. */
  private opened?: Element | null

  override componentDidMount() {
    this.keptPlace = new KeptPlace(
      this.list.current!,
      () => this,
      () => {
        catchFocus(this.opened as HTMLElement)
        this.opened?.scrollIntoView({ block: 'nearest', behavior: 'instant' })
      },
    )
  }

  override componentWillUnmount() {
    this.keptPlace?.end()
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
