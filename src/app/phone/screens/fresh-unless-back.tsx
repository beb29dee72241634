import type { ComponentChildren } from 'preact'
import { appNavigation } from '../phone-states'

/**
 * Draws the content of a screen. If the shopper returns to the screen with "back", for example from a
 * product, the content is as they left it. If they open the screen from the menu, the content loads again.
 */
export function FreshUnlessBack({ children }: { children: ComponentChildren }) {
  return (
    <div key={appNavigation().current?.id} class="pm-content">
      {children}
    </div>
  )
}
