import type { ComponentChildren } from 'preact'

interface FormProps {
  id?: string
  name?: string
  class?: string
  onSubmit(): void
  /** Called when an invalid field has kept the form from being sent. */
  onInvalid?(): void
  children: ComponentChildren
}

type FormField = HTMLInputElement | HTMLSelectElement | HTMLTextAreaElement

/** A form that calls `onSubmit` only if all fields are valid, and otherwise focuses the first invalid field. */
export function Form({ onSubmit, onInvalid, class: className = '', ...attributes }: FormProps) {
  return (
    <form
      {...attributes}
      class={`pm-form ${className}`}
      noValidate
      onKeyDown={focusNextInvalidOnEnter}
      onSubmit={event => {
        event.preventDefault()
        const form = event.currentTarget
        // This also sends an `invalid` event to each invalid field, which then shows its message.
        if (form.checkValidity()) return onSubmit()
        fieldsOf(form).find(isInvalid)?.focus()
        onInvalid?.()
      }}
    />
  )
}

/**
 * Enter in a field moves the focus to the next invalid field. If it sent the form, errors would show for
 * fields that the shopper hasn't reached yet.
 */
function focusNextInvalidOnEnter(event: KeyboardEvent & { currentTarget: HTMLFormElement }) {
  const field = event.target as HTMLInputElement
  const isEnter = event.key === 'Enter' && !event.isComposing && !event.defaultPrevented
  if (!isEnter || field.tagName !== 'INPUT') return
  const fields = fieldsOf(event.currentTarget)
  const next = fields.slice(fields.indexOf(field) + 1).find(isInvalid)
  if (!next) return
  event.preventDefault()
  if (field.checkValidity()) next.focus()
}

function fieldsOf(form: HTMLFormElement) {
  return [...form.querySelectorAll<FormField>('input, select, textarea')]
}

function isInvalid({ validity }: FormField) {
  return !validity.valid
}
