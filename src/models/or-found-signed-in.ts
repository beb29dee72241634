import { API_ERROR, type ApiResult, succeeded } from '../client/api-result'
import { orvix } from '../client/orvix'
import type { CustomerAnswer, CustomerRecord } from '../client/records/customer'
import { withTimeout } from '../tools/with-timeout'

const KNOWN_WITHIN = 4_000

const whoIsIn = () => withTimeout(KNOWN_WITHIN, orvix().currentUser())

/**
 * The answer to a sign-in or a sign-up. When it gets lost, the cookies tell whether she is in: a newcomer's
 * second try would find her address taken.
 */
export async function orFoundSignedIn(
  request: Promise<ApiResult<CustomerAnswer>>,
  given: object,
): Promise<ApiResult<CustomerAnswer>> {
  try {
    return await request
  } catch (lost) {
    const known = await whoIsIn()
    // Somebody else may have been in before.
    if (!known?.data || !isOf(known.data.customer_user, given)) throw lost
    return known
  }
}

/** The same for a sign-out: who believes to be in still shows all that she has. */
export async function orFoundSignedOut(request: Promise<ApiResult>): Promise<ApiResult> {
  try {
    return await request
  } catch (lost) {
    const known = await whoIsIn()
    if (!known || succeeded(known)) throw lost
    return { result: API_ERROR.success }
  }
}

function isOf({ email, customer_info }: CustomerRecord, given: Given): boolean {
  if (given.email) return given.email.trim().toLowerCase() === email?.toLowerCase()
  const digits = digitsOf(given.phone_number)
  return digits !== '' && digits === digitsOf(customer_info?.phone_number)
}

interface Given {
  email?: string
  phone_number?: string
}

const digitsOf = (phone = '') => phone.replace(/\D/g, '').slice(-10)
