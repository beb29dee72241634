import type { ComponentChildren, ComponentType } from 'preact'
import { openLayer } from '../../../pieces/layer'
import { AppHeader } from '../menus/app-header'
import { orderShell } from '../order-shell'

/**
 * Covers the whole app, which waits behind it as it is: what she has typed there is not lost. No
 * back button leads away. Returns what takes it off again.
 */
export function openDeadEnd(view: ComponentType, isUrgent = false): () => void {
  const className = `app-dead-end ${isUrgent ? 'is-urgent' : ''}`
  return openLayer(view, { className, outlivesScreen: true, onTop: isUrgent })
}

/** Of the app only the header shows, and none of its buttons works. The title has the focus. */
export function DeadEnd({ title, children }: { title: string; children: ComponentChildren }) {
  return (
    <div
      class="pm-screen pm-pane"
      tabIndex={-1}
      role="alertdialog"
      aria-modal="true"
      aria-label={title}
    >
      <fieldset class="pm-header-background" disabled>
        <AppHeader itemsInCart={orderShell().sdkCart.numberOfItems()} />
      </fieldset>
      <div class="pm-content empty-page-container app-status">{children}</div>
    </div>
  )
}
