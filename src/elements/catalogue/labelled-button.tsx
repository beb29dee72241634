import { type ButtonHTMLAttributes, Component } from 'preact'
import { generateUniqueId } from '../../bridge/unique-id'

interface LabelledButtonProps extends ButtonHTMLAttributes {
  /** By which merchants' scripts find it. */
  label: string
  icon?: string
}

/** Whatever its label says, people hear the text on it. */
export class LabelledButton extends Component<LabelledButtonProps> {
  private readonly textId = `pm-text-${generateUniqueId()}`

  render({ label, icon, children, ...attributes }: LabelledButtonProps) {
    return (
      <button type="button" {...attributes} aria-label={label} aria-labelledby={this.textId}>
        {icon && <i class={`fa ${icon}`} />}
        <span id={this.textId}>{children}</span>
      </button>
    )
  }
}
