import { API_ERROR, type ApiResult } from '../client/api-result'
import { orvix } from '../client/orvix'
import type { CustomerRecord } from '../client/records/customer'
import { withTimeout } from '../tools/with-timeout'

/** Timeout in ms for loading the account. */
const ACCOUNT_WITHIN = 4_000

/**
 * Answers a request that adds something to the account. If the answer gets lost, the account is searched
 * for what was added: otherwise the shopper would try again and add it twice.
 */
export async function orFoundInAccount<Data>(
  request: Promise<ApiResult<Data>>,
  find: (user: CustomerRecord) => Data | undefined,
): Promise<ApiResult<Data>> {
  try {
    return await request
  } catch (lost) {
    const account = await withTimeout(ACCOUNT_WITHIN, orvix().userDetails())
    const user = account?.data?.customer_user
    const data = user && find(user)
    if (!data) throw lost
    return { result: API_ERROR.success, data }
  }
}
