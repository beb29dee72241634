import { Component, type ComponentChildren } from 'preact'
import { ChoiceRow } from '../../../pieces/choice'

export interface ListPickerProps<Item> {
  items: readonly Item[]
  current?: Item
  /**
   * Scripts find elements by these `data-hook` attributes: the closed picker (`box`), the chosen item in it
   * (`current`), and each row of the open list (`option`).
   */
  dataHooks: { box: string; current?: string; option: string }
  renderItem(item: Item): ComponentChildren
  onChoose(item: Item): void
  /** A button below the list, to add an item that isn't in it. */
  newItemButton?: { text: string; dataHook: string; onChoose(): void }
}

/** Shows only the chosen item. A tap on it opens a list of all items. */
export class ListPicker<Item> extends Component<ListPickerProps<Item>> {
  private showsList = false

  render({
    items,
    current,
    dataHooks,
    renderItem,
    onChoose,
    newItemButton,
  }: ListPickerProps<Item>) {
    if (current !== undefined && !this.showsList)
      return (
        <button
          type="button"
          class="pm-choice current-choice"
          data-hook={dataHooks.box}
          aria-expanded={false}
          onClick={() => {
            this.showsList = true
          }}
        >
          <span class="current-row" data-hook={dataHooks.current}>
            {renderItem(current)}
          </span>{' '}
          <i class="fa fa-chevron-down fa-small" />
        </button>
      )
    return (
      // biome-ignore lint/a11y/noStaticElementInteractions: it handles keys that are pressed on the buttons inside
      <div
        class="pm-card"
        onKeyDown={event => {
          if (event.key !== 'Escape' || current === undefined) return
          event.stopPropagation()
          this.showsList = false
        }}
      >
        {items.map(item => (
          <ChoiceRow
            chosen={item === current}
            data-hook={dataHooks.option}
            onClick={() => {
              onChoose(item)
              this.showsList = false
            }}
          >
            {renderItem(item)}
          </ChoiceRow>
        ))}
        {newItemButton && (
          <button
            type="button"
            class="pm-item pm-choice-row"
            data-hook={newItemButton.dataHook}
            onClick={newItemButton.onChoose}
          >
            <i class="fa fa-plus" /> {newItemButton.text}
          </button>
        )}
      </div>
    )
  }
}
