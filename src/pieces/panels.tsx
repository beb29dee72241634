import { Component, type ComponentChildren } from 'preact'
import { generateUniqueId } from '../bridge/unique-id'

export interface Panel {
  key: string
  title: ComponentChildren
  /** Beside the title, like what was chosen inside. */
  note?: ComponentChildren
  /** It can be neither opened nor closed. */
  disabled?: boolean
  body: ComponentChildren
}

interface PanelsProps {
  panels: readonly Panel[]
  /** The key of the open one. */
  open?: string
  /** Told which one the shopper wants open: none, after a tap on the open one. */
  onOpen(key: string | undefined): void
}

/** A list with at most one open panel. Closed ones keep what was filled in. */
export class Panels extends Component<PanelsProps> {
  private readonly id = `pm-panels-${generateUniqueId()}`

  render({ panels, open, onOpen }: PanelsProps) {
    return (
      <div class="pm-panels pm-card">
        {panels.map(({ key, title, note, disabled, body }) => {
          const isOpen = key === open
          const id = `${this.id}-${key}`
          return (
            <section key={key} class={`pm-panel ${isOpen ? 'open' : ''}`} aria-labelledby={id}>
              <h3>
                <button
                  type="button"
                  id={id}
                  class="pm-item"
                  aria-expanded={isOpen}
                  aria-controls={`${id}-body`}
                  disabled={disabled}
                  onClick={() => onOpen(isOpen ? undefined : key)}
                >
                  <strong>{title}</strong>
                  {note && <span class="pm-note">{note}</span>}
                  <i class="fa fa-chevron-down fa-small pm-item-end" />
                </button>
              </h3>
              <div id={`${id}-body`} class="pm-panel-body" hidden={!isOpen}>
                {body}
              </div>
            </section>
          )
        })}
      </div>
    )
  }
}
