import { type ButtonHTMLAttributes, Component } from 'preact'
import { generateUniqueId } from '../bridge/unique-id'
import { SpinnerIcon } from './spinner'

interface FixedAriaLabelButtonProps extends ButtonHTMLAttributes {
  /** Never change this text: merchants' scripts find the button by it. Shoppers don't see or hear it. */
  fixedAriaLabel: string
  icon?: string
  /** Shows only the icon. Screen readers say the button's text, which has to be a plain string then. */
  iconOnly?: boolean
  /** Shows a spinner in place of the icon. */
  isBusy?: boolean
}

/** A button whose `aria-label` is only for merchants' scripts. Screen readers say the button's text. */
export class FixedAriaLabelButton extends Component<FixedAriaLabelButtonProps> {
  private readonly id = `pm-button-${generateUniqueId()}`

  render({
    fixedAriaLabel,
    icon,
    iconOnly,
    isBusy,
    children,
    ...attributes
  }: FixedAriaLabelButtonProps) {
    return (
      <button
        type="button"
        {...attributes}
        aria-label={fixedAriaLabel}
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
            {isBusy && <SpinnerIcon />}
          </i>
        ) : (
          <>
            {isBusy ? <SpinnerIcon /> : icon && <i class={`fa ${icon}`} />}
            <span id={this.id}>{children}</span>
          </>
        )}
      </button>
    )
  }
}
