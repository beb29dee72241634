import { Field, type FieldProps } from '../pieces/field'

interface GiftFieldProps extends FieldProps {
  id: string
  title: string
  hint?: string
}

/** A question about whoever gets the card. What the browser knows is about the giver. */
export function GiftField({ title, hint, ...props }: GiftFieldProps) {
  return (
    <div class="gift-field">
      <label for={props.id}>{title}</label>
      <Field {...props} aria-label={title} autocomplete="off" onKeyDown={focusNextFieldOnEnter} />
      {hint && <p class="pm-note">{hint}</p>}
    </div>
  )
}

/** No field has to be filled in, so Enter would buy the card before it is said whose it is. */
export function focusNextFieldOnEnter(event: KeyboardEvent) {
  const field = event.target as HTMLInputElement
  if (event.key !== 'Enter' || event.isComposing || field.tagName !== 'INPUT') return
  event.preventDefault()
  const fields = [...field.form!.querySelectorAll<HTMLElement>('input, textarea')]
  fields[fields.indexOf(field) + 1]?.focus()
}
