import type { ComponentChildren } from 'preact'

interface FormProps {
  id?: string
  name?: string
  class?: string
  onSubmit(): void
  /** For what has to be said beside the fields' own messages. */
  onRefusal?(): void
  children: ComponentChildren
}

type FormField = HTMLInputElement | HTMLSelectElement | HTMLTextAreaElement

/**
 * Sends only what all its fields agree to; otherwise it leads to the first that does not. Enter goes
 * on to the next field that still misses something.
 */
export function Form({ onSubmit, onRefusal, class: className = '', ...attributes }: FormProps) {
  return (
    <form
      {...attributes}
      class={`pm-form ${className}`}
      noValidate
      onKeyDown={goOn}
      onSubmit={event => {
        event.preventDefault()
        const form = event.currentTarget
        // Asking tells every wrong field, so that it shows its message.
        if (form.checkValidity()) return onSubmit()
        fieldsOf(form).find(isWrong)?.focus()
        onRefusal?.()
      }}
    />
  )
}

/** Sending at once would tell the shopper off for what she has not come to yet. */
function goOn(event: KeyboardEvent & { currentTarget: HTMLFormElement }) {
  const field = event.target as HTMLInputElement
  const isEnter = event.key === 'Enter' && !event.isComposing && !event.defaultPrevented
  if (!isEnter || field.tagName !== 'INPUT') return
  const fields = fieldsOf(event.currentTarget)
  const next = fields.slice(fields.indexOf(field) + 1).find(isWrong)
  if (!next) return
  event.preventDefault()
  if (field.checkValidity()) next.focus()
}

function fieldsOf(form: HTMLFormElement) {
  return [...form.querySelectorAll<FormField>('input, select, textarea')]
}

function isWrong({ validity }: FormField) {
  return !validity.valid
}
