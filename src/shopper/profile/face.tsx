import type { Customer } from '../../models/customer'

/** Her picture, or her initials where there is none. */
export function Face({
  customer: { image, name = '' },
}: {
  customer: Pick<Customer, 'image' | 'name'>
}) {
  const initials = name.split(/\s+/).map(word => word.slice(0, 1))
  return (
    <span class="pm-face pm-border-primary-alt" aria-hidden="true">
      {image ? <img src={image} alt="" /> : [initials[0], initials.slice(1).at(-1)].join('')}
    </span>
  )
}
