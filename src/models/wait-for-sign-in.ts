import { API_ERROR, type ApiResult, succeeded } from '../client/api-result'
import { orvix } from '../client/orvix'
import type { AccountAnswer, CustomerRecord } from '../client/records/customer'
import { waitAtMost } from '../tools/wait-at-most'

/**
 * The e-mail address or the phone number with which a shopper signs in or up. The data of a sign-in with
 * Facebook or Google has neither.
 */
interface SignInContact {
  email?: string
  phone_number?: string
}

/** Timeout in ms for asking the backend who is signed in. */
const REQUEST_TIMEOUT_MS = 4_000

const loadSignedInCustomer = () => waitAtMost(REQUEST_TIMEOUT_MS, orvix().currentUser())

/**
 * Returns the backend's answer to a sign-in or a sign-up. If that answer gets lost, this asks the backend who
 * is signed in. Without this the shopper would sign up again, and be refused because the account exists.
 */
export async function waitForSignIn(
  request: Promise<ApiResult<AccountAnswer>>,
  /** What the shopper has entered, or the data of another sign-in service. */
  entered: object,
): Promise<ApiResult<AccountAnswer>> {
  try {
    return await request
  } catch (lost) {
    const current = await loadSignedInCustomer()
    // Another shopper may have been signed in before.
    if (!current?.data || !isSamePerson(current.data.customer_user, entered)) throw lost
    return current
  }
}

/**
 * Returns the backend's answer to a sign-out. If that answer gets lost, this asks the backend whether somebody
 * is still signed in. Without this the page could go on showing the data of a shopper who has signed out.
 */
export async function waitForSignOut(request: Promise<ApiResult>): Promise<ApiResult> {
  try {
    return await request
  } catch (lost) {
    const current = await loadSignedInCustomer()
    if (!current || succeeded(current)) throw lost
    return { result: API_ERROR.success }
  }
}

function isSamePerson({ email, customer_info }: CustomerRecord, entered: SignInContact): boolean {
  if (entered.email) return entered.email.trim().toLowerCase() === email?.toLowerCase()
  const digits = lastTenDigits(entered.phone_number)
  return digits !== '' && digits === lastTenDigits(customer_info?.phone_number)
}

/** A phone number in the United States without its country code and punctuation. */
const lastTenDigits = (phone = '') => phone.replace(/\D/g, '').slice(-10)
