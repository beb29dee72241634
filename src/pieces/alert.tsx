import { type ComponentChildren, toChildArray } from 'preact'
import { Markup } from '../view/markup'

interface AlertProps {
  children: ComponentChildren
  /** For what can be read and done with. */
  onClose?(): void
}

/** What went wrong with a form: it stands above the form's main button, and is read out at once. */
export function Alert({ children, onClose }: AlertProps) {
  return (
    <div class="pm-alert" role="alert">
      <i class="fa fa-alert" />
      <span>
        {/* The backend's own words may be formatted. */}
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
