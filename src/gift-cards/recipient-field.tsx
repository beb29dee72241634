import { Field, type FieldProps } from '../pieces/field'

interface RecipientFieldProps extends FieldProps {
  id: string
  title: string
  hint?: string
}

/**
 * Field about the recipient of a gift card. The browser doesn't offer to fill it in: it would
 * suggest the shopper's own data.
 */
export function RecipientField({ title, hint, ...props }: RecipientFieldProps) {
  return (
    <div class="gift-field">
      <label for={props.id}>{title}</label>
      <Field onKeyDown={focusNextFieldOnEnter} {...props} aria-label={title} autocomplete="off" />
      {hint && <p class="pm-note">{hint}</p>}
    </div>
  )
}

/**
 * Makes the Enter key go to the next field. Otherwise it would submit the form, even if the shopper hasn't
 * named the recipient yet: the name is optional.
 */
export function focusNextFieldOnEnter(event: KeyboardEvent) {
  const field = event.target as HTMLInputElement
  if (event.key !== 'Enter' || event.isComposing || field.tagName !== 'INPUT') return
  event.preventDefault()
  const fields = [...field.form!.querySelectorAll<HTMLElement>('input, textarea')]
  fields[fields.indexOf(field) + 1]?.focus()
}
