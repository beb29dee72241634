import type { ButtonHTMLAttributes } from 'preact'
import { SpinnerIcon } from '../../pieces/spinner'

interface BusyButtonProps extends ButtonHTMLAttributes {
  icon?: string
  /** While true, the button ignores taps. */
  isBusy: boolean
  /** Replaces the normal text while the button is busy. Without `busyText`, a spinner covers that text. */
  busyText?: string
  children: string
}

export function BusyButton(props: BusyButtonProps) {
  const { icon, isBusy, busyText, children, onClick, ...attributes } = props
  const text = isBusy && busyText ? busyText : children
  return (
    <button
      type="button"
      {...attributes}
      aria-label={text}
      aria-busy={isBusy}
      onClick={event => (isBusy ? event.preventDefault() : onClick?.(event))}
    >
      {isBusy && !busyText && <SpinnerIcon />}
      {icon && <i class={`fa fa-${icon}`} />}
      <span>{text}</span>
    </button>
  )
}
