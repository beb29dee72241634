import type { ComponentChildren } from 'preact'

interface WizardStepProps {
  title: string
  note?: string
  /** The ways on. */
  buttons: ComponentChildren
  children: ComponentChildren
}

/** What the steps of the wizard have in common. */
export function WizardStep({ title, note, buttons, children }: WizardStepProps) {
  return (
    <>
      <header class="wizard-step">
        <div>
          <h2>{title}</h2>
          {note && <p>{note}</p>}
        </div>
        {buttons}
      </header>
      {children}
    </>
  )
}
