import { Component, type ComponentChildren, createRef } from 'preact'
import { generateUniqueId } from '../bridge/unique-id'

export interface Tab<Value extends string = string> {
  value: Value
  title: ComponentChildren
  disabled?: boolean
  class?: string
  /** The `data-hook` by which merchants' scripts find the tab's button. */
  dataHook?: string
}

interface TabsProps<Value extends string> {
  /** What the tabs are about, for screen readers. */
  label?: string
  tabs: readonly Tab<Value>[]
  selected: Value
  onSelect(value: Value): void
  children?: ComponentChildren
  /** The id of the element with the selected tab's content, if that isn't in `children`. */
  panelId?: string
}

/** A row of tabs, and the selected tab's content. Arrow keys move the focus, and Enter selects a tab. */
export class Tabs<Value extends string> extends Component<TabsProps<Value>> {
  private readonly id = `pm-tabs-${generateUniqueId()}`
  private readonly bar = createRef<HTMLDivElement>()

  override componentDidMount() {
    this.scrollToSelected()
  }

  override componentDidUpdate({ selected }: TabsProps<Value>) {
    if (selected !== this.props.selected) this.scrollToSelected()
  }

  /** Scrolls the bar to the selected tab: on a phone the bar can be wider than the screen. */
  private scrollToSelected() {
    const bar = this.bar.current!
    const tab = bar.querySelector<HTMLElement>('.tab-active')
    if (tab) bar.scrollLeft = tab.offsetLeft - (bar.clientWidth - tab.offsetWidth) / 2
  }

  render({ label, tabs, selected, onSelect, children, panelId }: TabsProps<Value>) {
    const contentId = panelId ?? `${this.id}-panel`
    const idOf = (value: string) => `${this.id}-${value}`
    return (
      <>
        <div ref={this.bar} class="pm-tabs" role="tablist" aria-label={label} onKeyDown={moveFocus}>
          {tabs.map(({ value, title, disabled, class: className = '', dataHook }) => (
            <button
              key={value}
              type="button"
              id={idOf(value)}
              class={`pm-tab ${className} ${value === selected ? 'tab-active' : ''}`}
              role="tab"
              aria-selected={value === selected}
              aria-controls={contentId}
              tabIndex={value === selected ? 0 : -1}
              disabled={disabled}
              data-hook={dataHook}
              onClick={() => value !== selected && onSelect(value)}
            >
              {title}
            </button>
          ))}
        </div>
        {children !== undefined && (
          <div id={contentId} role="tabpanel" aria-labelledby={idOf(selected)}>
            {children}
          </div>
        )}
      </>
    )
  }
}

function moveFocus(event: KeyboardEvent) {
  const bar = event.currentTarget as Element
  const tabs = [...bar.querySelectorAll<HTMLElement>('[role="tab"]:not(:disabled)')]
  const current = tabs.indexOf(event.target as HTMLElement)
  const steps = new Map([
    ['ArrowLeft', current - 1],
    ['ArrowRight', current + 1],
    ['Home', 0],
    ['End', -1],
  ])
  const next = steps.get(event.key)
  if (next === undefined) return
  event.preventDefault() // the key would scroll the page
  tabs.at(next % tabs.length)?.focus()
}
