import type { ComponentChildren, ComponentType } from 'preact'
import { openLayer } from '../../../pieces/layer'
import { AppHeader } from '../menus/app-header'
import { orderFlow } from '../order-flow'

/**
 * Covers the whole app with a message that the shopper can't close. An urgent message also covers dialogs
 * that open later. Returns a function that removes the message.
 */
export function coverApp(view: ComponentType, isUrgent = false): () => void {
  const className = `app-covering-message ${isUrgent ? 'is-urgent' : ''}`
  return openLayer(view, { className, outlivesScreen: true, staysOnTop: isUrgent })
}

/** The layout of a message that covers the app. Above the message is a copy of the app's header, disabled. */
export function CoveringMessage({
  title,
  children,
}: {
  title: string
  children: ComponentChildren
}) {
  return (
    <div
      class="pm-screen pm-pane"
      tabIndex={-1}
      role="alertdialog"
      aria-modal="true"
      aria-label={title}
    >
      <fieldset class="pm-header-background" disabled>
        <AppHeader cartItemCount={orderFlow().sdkCart.numberOfItems()} />
      </fieldset>
      <div class="pm-content empty-page-container app-status">{children}</div>
    </div>
  )
}
