import { stopEvent } from './stop-event'

interface WidgetHeaderProps {
  merchantName?: string
  onGoBack?(): void
  onClose?(): void
}

/** The bar on top of a widget in a frame. Each button shows where there is something to do. */
export function WidgetHeader({ merchantName, onGoBack, onClose }: WidgetHeaderProps) {
  return (
    <header class="widget-header pm-header-background">
      <h1 class="title pm-primary-color">{merchantName}</h1>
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
        <button
          type="button"
          class="close-button pm-icon-button"
          aria-label="Close"
          onClick={event => {
            stopEvent(event)
            onClose()
          }}
        >
          <i class="fa fa-times" />
        </button>
      )}
    </header>
  )
}
