import type { ComponentChildren } from 'preact'

interface FormProps {
  name?: string
  class?: string
  onSubmit(): void
  children: ComponentChildren
}

/** Sends only what all its fields agree to; otherwise it leads to the first that does not. */
export function Form({ onSubmit, class: className = '', ...attributes }: FormProps) {
  return (
    <form
      {...attributes}
      class={`pm-form ${className}`}
      noValidate
      onSubmit={event => {
        event.preventDefault()
        const form = event.currentTarget
        // Asking tells every wrong field, so that it shows its message.
        if (form.checkValidity()) onSubmit()
        else
          form
            .querySelector<HTMLElement>('input:invalid, select:invalid, textarea:invalid')
            ?.focus()
      }}
    />
  )
}
