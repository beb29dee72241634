import type { ComponentChildren } from 'preact'
import { phoneStates } from '../phone-states'

/** Whoever comes back from a bottle finds the screen as she left it; whoever comes anew finds the newest. */
export function PerVisit({ children }: { children: ComponentChildren }) {
  return (
    <div key={phoneStates().current?.id} class="pm-content">
      {children}
    </div>
  )
}
