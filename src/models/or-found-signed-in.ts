import { API_ERROR, type ApiResult, succeeded } from '../client/api-result'
import { orvix } from '../client/orvix'
import type { CustomerAnswer, CustomerRecord } from '../client/records/customer'
import { withTimeout } from '../tools/with-timeout'

/** Timeout in ms for asking the backend who is signed in. */
const KNOWN_WITHIN = 4_000

const signedInUser = () => withTimeout(KNOWN_WITHIN, orvix().currentUser())

/**
 * Answers a sign-in or a sign-up. If the answer gets lost, the backend is asked whether the shopper is
 * signed in: a second sign-up would be refused, because the account exists already.
 */
export async function orFoundSignedIn(
  request: Promise<ApiResult<CustomerAnswer>>,
  given: object,
): Promise<ApiResult<CustomerAnswer>> {
  try {
    return await request
  } catch (lost) {
    const current = await signedInUser()
    // Another shopper may have been signed in before.
    if (!current?.data || !isSamePerson(current.data.customer_user, given)) throw lost
    return current
  }
}

/** The same for a sign-out: a page that takes it for failed would go on showing the shopper's data. */
export async function orFoundSignedOut(request: Promise<ApiResult>): Promise<ApiResult> {
  try {
    return await request
  } catch (lost) {
    const current = await signedInUser()
    if (!current || succeeded(current)) throw lost
    return { result: API_ERROR.success }
  }
}

function isSamePerson({ email, customer_info }: CustomerRecord, given: Given): boolean {
  if (given.email) return given.email.trim().toLowerCase() === email?.toLowerCase()
  const digits = digitsOf(given.phone_number)
  return digits !== '' && digits === digitsOf(customer_info?.phone_number)
}

interface Given {
  email?: string
  phone_number?: string
}

/** A phone number without its country code and punctuation. */
const digitsOf = (phone = '') => phone.replace(/\D/g, '').slice(-10)
