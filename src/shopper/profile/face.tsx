import type { Customer } from '../../models/customer'
import { textOf } from '../../tools/text-of'

/** Her picture, or her initials where there is none. */
export function Face({
  customer: { image, name },
}: {
  customer: Pick<Customer, 'image' | 'name'>
}) {
  return (
    <span class="pm-face pm-border-primary-alt" aria-hidden="true">
      {image ? <img src={image} alt="" /> : initialsOf(name)}
    </span>
  )
}

/** Of the first and the last name. */
export function initialsOf(name: unknown): string {
  const [first = '', ...others] = textOf(name).split(/\s+/).filter(Boolean)
  // An emoji is more than one character long.
  return [first, others.at(-1) ?? ''].map(([initial]) => initial).join('')
}
