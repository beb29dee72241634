import { Component } from 'preact'
import type { Customer } from '../../models/customer'
import { textOf } from '../../tools/text-of'

interface FaceProps {
  customer: Pick<Customer, 'image' | 'name'>
}

/** Her picture, or her initials where there is none. */
export class ProfilePicture extends Component<FaceProps> {
  /** Other networks' pictures don't stay at their address for ever. */
  private lost?: string

  render({ customer: { image, name } }: FaceProps) {
    const lose = () => {
      this.lost = image
    }
    return (
      <span class="pm-face pm-border-primary-alt" aria-hidden="true">
        {image && image !== this.lost ? (
          <img src={image} alt="" onError={lose} />
        ) : (
          initialsOf(name)
        )}
      </span>
    )
  }
}

/** Of the first and the last name. */
export function initialsOf(name: unknown): string {
  const [first = '', ...others] = textOf(name).split(/\s+/).filter(Boolean)
  // An emoji is more than one character long.
  return [first, others.at(-1) ?? ''].map(([initial]) => initial).join('')
}
