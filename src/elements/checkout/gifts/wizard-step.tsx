/*
 * Lays out a wizard step: the title, an optional note and the navigation buttons share a header,
 * and the content follows below it.
 */
import type { ComponentChildren } from 'preact'

interface WizardStepProps {
  title: string
  note?: string
  navigationButtons: ComponentChildren
  children: ComponentChildren
}

export function WizardStep({ title, note, navigationButtons, children }: WizardStepProps) {
  return (
    <>
      <header class="wizard-step">
        <div>
          <h2>{title}</h2>
          {note && <p>{note}</p>}
        </div>
        {navigationButtons}
      </header>
      {children}
    </>
  )
}
