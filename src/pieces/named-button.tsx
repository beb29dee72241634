import { type ButtonHTMLAttributes, Component } from 'preact'
import { generateUniqueId } from '../bridge/unique-id'
import { Spinner } from './spinner'

interface NamedButtonProps extends ButtonHTMLAttributes {
  /** What scripts out there find it by. */
  label: string
  icon?: string
  /** Shows its icon alone; the text, a plain one, is for those who can't see it. */
  iconOnly?: boolean
  /** While it waits for what it asked for, a spinner takes its icon's place. */
  isBusy?: boolean
}

/** A button whose label is fixed and reads like code: people are told the text instead. */
export class NamedButton extends Component<NamedButtonProps> {
  private readonly id = `pm-button-${generateUniqueId()}`

  render({ label, icon, iconOnly, isBusy, children, ...attributes }: NamedButtonProps) {
    return (
      <button
        type="button"
        {...attributes}
        aria-label={label}
        aria-labelledby={this.id}
        aria-busy={isBusy}
      >
        {iconOnly ? (
          <i
            class={isBusy ? '' : `fa ${icon}`}
            id={this.id}
            role="img"
            aria-label={String(children)}
          >
            {isBusy && <Spinner />}
          </i>
        ) : (
          <>
            {isBusy ? <Spinner /> : icon && <i class={`fa ${icon}`} />}
            <span id={this.id}>{children}</span>
          </>
        )}
      </button>
    )
  }
}
