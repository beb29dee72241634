import type { GiftInfo } from '../../client/records/club'
import { normalizePhone, phoneDigits } from '../../pieces/field-rules'

/** Whether something can be sent there; whether somebody reads it, nobody knows. */
export function isEmail(text: string): boolean {
  return /^[^\s@]+@[^\s@]+\.[^\s@]+$/.test(text.trim())
}

/** Whether the store can reach whoever gets it. */
export function isGiftComplete({ is_a_gift, name, email, phone_number }: GiftInfo): boolean {
  return (
    !is_a_gift || Boolean(name?.trim() && isEmail(email ?? '') && phoneDigits(phone_number ?? ''))
  )
}

/** What the store gets to know of it: nothing of somebody who gets nothing after all. */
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
