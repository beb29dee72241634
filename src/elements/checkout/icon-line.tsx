import type { ComponentChildren } from 'preact'

/** A line with an icon, in a list with the class "feature-facts". */
export function IconLine({ icon, children }: { icon: string; children: ComponentChildren }) {
  return (
    <li>
      <i class={`fa fa-${icon}`} />
      <span>{children}</span>
    </li>
  )
}
