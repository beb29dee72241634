import { API_ERROR, type ApiResult } from '../client/api-result'
import { orvix } from '../client/orvix'
import type { CustomerRecord } from '../client/records/customer'
import { waitAtMost } from '../tools/wait-at-most'

/** Timeout in ms for loading the account. */
const ACCOUNT_TIMEOUT_MS = 4_000

/**
 * Returns the backend's answer to a request that adds an address or a card to the account. If the answer gets
 * lost, `find` looks for the new address or card in the account, so that the shopper needn't add it again.
 */
export async function waitForAddition<Data>(
  request: Promise<ApiResult<Data>>,
  find: (customer: CustomerRecord) => Data | undefined,
): Promise<ApiResult<Data>> {
  try {
    return await request
  } catch (lost) {
    const account = await waitAtMost(ACCOUNT_TIMEOUT_MS, orvix().userDetails())
    const customer = account?.data?.customer_user
    const data = customer && find(customer)
    if (!data) throw lost
    return { result: API_ERROR.success, data }
  }
}
