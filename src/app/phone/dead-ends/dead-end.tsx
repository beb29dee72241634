import type { ComponentChildren, ComponentType } from 'preact'
import { openLayer } from '../../../pieces/layer'

/**
 * Covers the whole app, which waits behind it as it is: what she has typed there is not lost. No
 * back button leads away. Returns what takes it off again.
 */
export function openDeadEnd(view: ComponentType, isUrgent = false): () => void {
  const className = `app-dead-end ${isUrgent ? 'is-urgent' : ''}`
  return openLayer(view, { className, outlivesScreen: true, onTop: isUrgent })
}

/** Its title has the focus, so that it is read. */
export function DeadEnd({ title, children }: { title: string; children: ComponentChildren }) {
  return (
    <div class="pm-screen pm-pane" role="alertdialog" aria-modal="true" aria-label={title}>
      <div class="pm-content empty-page-container app-status">{children}</div>
    </div>
  )
}
