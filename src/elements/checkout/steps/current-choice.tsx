import { Component, type ComponentChildren } from 'preact'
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
  private wantsOther = false

  render({ items, current, hooks, row, onChoose, more }: CurrentChoiceProps<Item>) {
    if (current !== undefined && !this.wantsOther)
      return (
        <button
          type="button"
          class="pm-choice current-choice"
          data-hook={hooks.box}
          aria-expanded={false}
          onClick={() => {
            this.wantsOther = true
          }}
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
        onKeyDown={event => {
          if (event.key !== 'Escape' || current === undefined) return
          event.stopPropagation()
          this.wantsOther = false
        }}
      >
        {items.map(item => (
          <ChoiceRow
            chosen={item === current}
            data-hook={hooks.option}
            onClick={() => {
              onChoose(item)
              this.wantsOther = false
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
