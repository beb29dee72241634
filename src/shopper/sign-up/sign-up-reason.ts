import { storage } from '../../common/storage-service'
import { inBackground } from '../../tools/in-background'

/** What led to the sign-up: an e-mail or a phone number that has no account, or a tap on "Sign Up". */
export type SignUpReason = 'email_login' | 'phone_login' | 'signup'

interface Newcomer {
  reason: SignUpReason
  email?: string
  phone?: string
}

/** Spelled like this since the first release; phones and merchants' sites have values under them. */
const KEYS = {
  email: 'last_logged_in_email',
  phone: 'user_phone_number',
  reason: 'registration_refferer',
} as const

/** Leaves for the sign-up, which may be another page's, what she typed while signing in. */
export function saveSignUpDetails({ email, phone, reason }: Newcomer) {
  if (email) inBackground(storage().store(KEYS.email, email))
  if (phone) inBackground(storage().store(KEYS.phone, phone))
  inBackground(storage().store(KEYS.reason, reason))
}

export async function loadSignUpDetails(): Promise<Newcomer> {
  const [email, phone, reason] = await Promise.all(
    [KEYS.email, KEYS.phone, KEYS.reason].map(recall),
  )
  return { email, phone, reason: (reason as SignUpReason | undefined) ?? 'signup' }
}

/** For whoever signs out. */
export function removeSignUpDetails() {
  return Promise.allSettled(Object.values(KEYS).map(key => storage().remove(key)))
}

async function recall(key: string): Promise<string | undefined> {
  const value = await storage()
    .fetch(key)
    .catch(() => undefined)
  return value && value !== 'null' ? value : undefined
}
