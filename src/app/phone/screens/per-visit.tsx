import type { ComponentChildren } from 'preact'
import { appNavigation } from '../phone-states'

/**
 * Keeps its content when the shopper goes back to the screen, for example from a product. If she opens the
 * screen anew, the content loads again.
 */
export function PerVisit({ children }: { children: ComponentChildren }) {
  return (
    <div key={appNavigation().current?.id} class="pm-content">
      {children}
    </div>
  )
}
