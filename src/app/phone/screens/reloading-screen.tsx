import type { ComponentChildren } from 'preact'
import { appNavigation } from '../phone-states'

/**
 * The content of a screen, which loads again each time the screen opens. Only if the shopper returns to the
 * screen with "back", for example from a product, the content is as they left it.
 */
export function ReloadingScreen({ children }: { children: ComponentChildren }) {
  return (
    <div key={appNavigation().current?.id} class="pm-content">
      {children}
    </div>
  )
}
