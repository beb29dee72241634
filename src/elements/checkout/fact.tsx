import type { ComponentChildren } from 'preact'

/** A line of what there is to know of an event or a club, in a list of the class "feature-facts". */
export function Fact({ icon, children }: { icon: string; children: ComponentChildren }) {
  return (
    <li>
      <i class={`fa fa-${icon}`} />
      <span>{children}</span>
    </li>
  )
}
