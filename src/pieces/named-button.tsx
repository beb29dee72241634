import { type ButtonHTMLAttributes, Component } from 'preact'
import { generateUniqueId } from '../bridge/unique-id'

interface NamedButtonProps extends ButtonHTMLAttributes {
  /** What scripts out there find it by. */
  label: string
  icon?: string
  /** Shows its icon alone; the text, a plain one, is for those who can't see it. */
  iconOnly?: boolean
}

/** A button whose label is fixed and reads like code: people are told the text instead. */
export class NamedButton extends Component<NamedButtonProps> {
  private readonly id = `pm-button-${generateUniqueId()}`

  render({ label, icon, iconOnly, children, ...attributes }: NamedButtonProps) {
    return (
      <button type="button" {...attributes} aria-label={label} aria-labelledby={this.id}>
        {iconOnly ? (
          <i class={`fa ${icon}`} id={this.id} role="img" aria-label={String(children)} />
        ) : (
          <>
            {icon && <i class={`fa ${icon}`} />}
            <span id={this.id}>{children}</span>
          </>
        )}
      </button>
    )
  }
}
