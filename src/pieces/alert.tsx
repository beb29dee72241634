import type { ComponentChildren } from 'preact'

/** What went wrong with a form: it stands above the form's main button, and is read out at once. */
export function Alert({ children }: { children: ComponentChildren }) {
  return (
    <div class="pm-alert" role="alert">
      <i class="fa fa-alert" />
      <span>{children}</span>
    </div>
  )
}
