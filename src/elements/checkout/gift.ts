import type { GiftInfo } from '../../client/records/club'
import { normalizePhone, phoneDigits } from '../../pieces/field-rules'

export function isEmail(text: string): boolean {
  return /^[^\s@]+@[^\s@]+\.[^\s@]+$/.test(text.trim())
}

/** Whether the recipient's name, e-mail address and phone number are complete. True if it isn't a gift. */
export function isGiftComplete({ is_a_gift, name, email, phone_number }: GiftInfo): boolean {
  return (
    !is_a_gift || Boolean(name?.trim() && isEmail(email ?? '') && phoneDigits(phone_number ?? ''))
  )
}

/**
 * The gift's data for the store. Without a gift, nothing that the shopper has typed about a recipient is sent.
 */
export function giftInfoToSend(gift: GiftInfo | undefined): GiftInfo | undefined {
  if (!gift?.is_a_gift) return gift && { is_a_gift: false }
  const { name = '', email = '', phone_number = '' } = gift
  return {
    ...gift,
    name: name.trim(),
    email: email.trim(),
    phone_number: normalizePhone(phone_number),
  }
}
