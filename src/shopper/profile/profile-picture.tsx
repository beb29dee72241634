import { Component } from 'preact'
import type { Customer } from '../../models/customer'
import { toText } from '../../tools/to-text'

interface ProfilePictureProps {
  customer: Pick<Customer, 'image' | 'name'>
}

/** The shopper's picture, or initials where there is none. */
export class ProfilePicture extends Component<ProfilePictureProps> {
  /** Address of a picture that didn't load. Social networks remove or move their pictures. */
  private brokenImage?: string

  render({ customer: { image, name } }: ProfilePictureProps) {
    const markBroken = () => {
      this.brokenImage = image
    }
    return (
      <span class="pm-face pm-border-primary-alt" aria-hidden="true">
        {image && image !== this.brokenImage ? (
          <img src={image} alt="" onError={markBroken} />
        ) : (
          initialsOf(name)
        )}
      </span>
    )
  }
}

export function initialsOf(name: unknown): string {
  const [first = '', ...others] = toText(name).split(/\s+/).filter(Boolean)
  // Most emojis are two characters long in a string. Destructuring doesn't cut them in half.
  return [first, others.at(-1) ?? ''].map(([initial]) => initial).join('')
}
