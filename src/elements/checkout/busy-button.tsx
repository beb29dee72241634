import type { ButtonHTMLAttributes } from 'preact'
import { SpinnerIcon } from '../../pieces/spinner'

interface BusyButtonProps extends ButtonHTMLAttributes {
  icon?: string
  /** Whether the button ignores taps, and shows `busyText` or else a spinner. */
  isBusy: boolean
  /** Without this text, a spinner covers the normal text. So the button keeps its width. */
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
