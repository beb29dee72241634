import type { ComponentChildren } from 'preact'

interface WizardStepProps {
  title: string
  note?: string
  /** The navigation buttons. */
  buttons: ComponentChildren
  children: ComponentChildren
}

/** A step of the wizard for a company's gifts: its title, its navigation buttons, and its content below. */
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
