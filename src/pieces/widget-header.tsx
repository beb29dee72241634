import type { ComponentChildren } from 'preact'
import { FixedAriaLabelButton } from './fixed-aria-label-button'
import { InModal } from './modal'
import { stopEvent } from './stop-event'

interface WidgetHeaderProps {
  merchantName?: string
  onGoBack?(): void
  onClose?(): void
  /** The `aria-label` by which merchants' scripts find the close button. */
  closeLabel?: string
  /** Shows before the title, for example who is signed in. */
  children?: ComponentChildren
}

/** The bar at the top of a widget's frame or a modal. Its buttons show only if their functions are given. */
export function WidgetHeader(props: WidgetHeaderProps) {
  const { merchantName, onGoBack, onClose, closeLabel = 'Close', children } = props
  return (
    <header class={`widget-header pm-header-background ${children ? 'with-login' : ''}`}>
      {children}
      {merchantName && (
        <InModal.Consumer>
          {isInModal => {
            const Title = isInModal ? 'h2' : 'h1'
            return <Title class="title pm-primary-color">{merchantName}</Title>
          }}
        </InModal.Consumer>
      )}
      {onGoBack && (
        <button
          type="button"
          class="go-back-button pm-icon-button"
          aria-label="Back"
          onClick={event => {
            stopEvent(event)
            onGoBack()
          }}
        >
          <i class="fa fa-chevron-left" />
        </button>
      )}
      {onClose && (
        <FixedAriaLabelButton
          class="close-button pm-icon-button"
          fixedAriaLabel={closeLabel}
          icon="fa-times"
          iconOnly
          onClick={event => {
            stopEvent(event)
            onClose()
          }}
        >
          Close
        </FixedAriaLabelButton>
      )}
    </header>
  )
}
