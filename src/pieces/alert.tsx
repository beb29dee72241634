import { type ComponentChildren, toChildArray } from 'preact'
import { Markup } from '../view/markup'

interface AlertProps {
  children: ComponentChildren
  /** Called by the button that closes the message. Without this function there is no button. */
  onClose?(): void
}

/** An error message or a warning. Screen readers announce it at once. */
export function Alert({ children, onClose }: AlertProps) {
  return (
    <div class="pm-alert" role="alert">
      <i class="fa fa-alert" />
      <span>
        {/* The backend's messages can contain markup. */}
        {toChildArray(children).map(part =>
          typeof part === 'string' ? <Markup text={part} /> : part,
        )}
      </span>
      {onClose && (
        <button type="button" class="pm-icon-button" aria-label="Close" onClick={onClose}>
          <i class="fa fa-times fa-small" />
        </button>
      )}
    </div>
  )
}
