import { storage } from '../../common/storage-service'
import { CHOSEN_ADDRESS_KEYS } from '../../models/chosen-address-keys'
import { inBackground } from '../../tools/in-background'

/** What led to the sign-up: an email or phone number without an account, or a tap on "Sign Up". */
export type SignUpReason = 'email_login' | 'phone_login' | 'signup'

interface SignUpDetails {
  reason: SignUpReason
  email?: string
  phone?: string
}

/** 'registration_refferer' stays misspelled, because browsers and phones have stored values under this key. */
const STORAGE_KEYS = {
  email: 'last_logged_in_email',
  phone: 'user_phone_number',
  reason: 'registration_refferer',
} as const

/** Keeps what the shopper has typed at the sign-in for the sign-up form, which may be on another page. */
export function saveSignUpDetails({ email, phone, reason }: SignUpDetails) {
  if (email) inBackground(storage().store(STORAGE_KEYS.email, email))
  if (phone) inBackground(storage().store(STORAGE_KEYS.phone, phone))
  inBackground(storage().store(STORAGE_KEYS.reason, reason))
}

export async function loadSignUpDetails(): Promise<SignUpDetails> {
  const [email, phone, reason] = await Promise.all(
    [STORAGE_KEYS.email, STORAGE_KEYS.phone, STORAGE_KEYS.reason].map(fetchDetail),
  )
  return { email, phone, reason: (reason as SignUpReason | undefined) ?? 'signup' }
}

/**
 * Called when a shopper has signed out: the next one must not read the email, phone number or address that the
 * last one has typed.
 */
export function removeTypedDetails() {
  const keys = [...Object.values(STORAGE_KEYS), ...Object.values(CHOSEN_ADDRESS_KEYS)]
  return Promise.allSettled(keys.map(key => storage().remove(key)))
}

async function fetchDetail(key: string): Promise<string | undefined> {
  const value = await storage()
    .fetch(key)
    .catch(() => undefined)
  return value && value !== 'null' ? value : undefined
}
