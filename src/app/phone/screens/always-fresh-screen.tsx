import type { ComponentChildren } from 'preact'
import { appRouter } from '../app-router'

/**
 * A screen whose content starts anew each time the screen opens. Only after "back", the content is as the
 * shopper left it until the newest has loaded.
 */
export function AlwaysFreshScreen({ children }: { children: ComponentChildren }) {
  return (
    <div key={appRouter().current?.id} class="pm-content">
      {children}
    </div>
  )
}
