import { Component, type ComponentChildren, createRef } from 'preact'
import { catchFocus } from '../../../pieces/catch-focus'
import { ChoiceRow } from '../../../pieces/choice'

export interface CurrentChoiceProps<Item> {
  items: readonly Item[]
  current?: Item
  /** What scripts out there find the box and its rows by. */
  hooks: { box: string; current?: string; option: string }
  row(item: Item): ComponentChildren
  onChoose(item: Item): void
  /** A way to something that is not in the list. */
  more?: { text: string; hook: string; onChoose(): void }
}

/** What is chosen stands in a box; a tap shows the others in its place. */
export class CurrentChoice<Item> extends Component<CurrentChoiceProps<Item>> {
  private readonly box = createRef<HTMLButtonElement>()
  private readonly list = createRef<HTMLDivElement>()
  private wantsOther = false
  private hasTurned = false

  /** It may have taken the place of a form. */
  override componentDidMount() {
    catchFocus(this.box.current)
  }

  override componentDidUpdate() {
    if (!this.hasTurned) return
    this.hasTurned = false
    const { current: list } = this.list
    const row =
      list?.querySelector<HTMLElement>('[aria-pressed="true"]') ?? list?.querySelector('button')
    const next = row ?? this.box.current
    next?.focus()
  }

  private turn(wantsOther: boolean) {
    this.wantsOther = wantsOther
    this.hasTurned = true
  }

  render({ items, current, hooks, row, onChoose, more }: CurrentChoiceProps<Item>) {
    if (current !== undefined && !this.wantsOther)
      return (
        <button
          type="button"
          ref={this.box}
          class="pm-choice current-choice"
          data-hook={hooks.box}
          aria-expanded={false}
          onClick={() => this.turn(true)}
        >
          <span class="current-row" data-hook={hooks.current}>
            {row(current)}
          </span>{' '}
          <i class="fa fa-chevron-down fa-small" />
        </button>
      )
    return (
      // biome-ignore lint/a11y/noStaticElementInteractions: it hears the key of the buttons in it
      <div
        class="pm-card"
        ref={this.list}
        onKeyDown={event => {
          if (event.key !== 'Escape' || current === undefined) return
          event.stopPropagation()
          this.turn(false)
        }}
      >
        {items.map(item => (
          <ChoiceRow
            chosen={item === current}
            data-hook={hooks.option}
            onClick={() => {
              onChoose(item)
              this.turn(false)
            }}
          >
            {row(item)}
          </ChoiceRow>
        ))}
        {more && (
          <button
            type="button"
            class="pm-item pm-choice-row"
            data-hook={more.hook}
            onClick={more.onChoose}
          >
            <i class="fa fa-plus" /> {more.text}
          </button>
        )}
      </div>
    )
  }
}
