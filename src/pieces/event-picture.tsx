import { safeUrl } from '../tools/safe-url'

/** An event's picture, or a calendar icon if it has none. */
export function EventPicture({ image }: { image?: string }) {
  const address = safeUrl(image)
  return address ? (
    <img src={address} alt="" data-hook="event-image" />
  ) : (
    <i class="fa fa-calendar" data-hook="event-deafult-image" />
  )
}
