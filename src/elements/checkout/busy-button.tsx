import type { ButtonHTMLAttributes } from 'preact'
import { Spinner } from '../../pieces/spinner'

interface BusyButtonProps extends ButtonHTMLAttributes {
  icon?: string
  /** Shows a spinner in place of its text, as wide as before, and takes no tap. */
  isBusy: boolean
  children: string
}

export function BusyButton({ icon, isBusy, children, onClick, ...attributes }: BusyButtonProps) {
  return (
    <button
      type="button"
      {...attributes}
      aria-label={children}
      aria-busy={isBusy}
      onClick={event => (isBusy ? event.preventDefault() : onClick?.(event))}
    >
      {isBusy && <Spinner />}
      {icon && <i class={`fa fa-${icon}`} />}
      <span>{children}</span>
    </button>
  )
}
