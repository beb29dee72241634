import { orvix } from '../../client/orvix'
import type { MerchantRecord } from '../../client/records/merchant'
import type { Handlers } from '../remote-function'
import type { MerchantPolicies } from '../remote-functions'
import { AnswerCache } from './answer-cache'

const storeCache = new AnswerCache<MerchantRecord>()
const slimStoreCache = new AnswerCache<MerchantRecord>()
const policyCache = new AnswerCache<MerchantPolicies>()

/**
 * Handlers that load what widgets need to know about a store. Its record is kept until the page closes, so
 * only the result 0 counts as a success, and not "0". A policy that failed to load also stays null until then.
 */
export const storeInfoHandlers: Handlers<
  'SDK_getMerchant' | 'SDK_getSlimMerchant' | 'SDK_getMerchantPolicies' | 'SDK_preferredMerchants'
> = {
  SDK_getMerchant: id =>
    storeCache.get(id, async () => {
      const { result, data } = await orvix().merchants.getDetails(id)
      return result === 0 ? data?.merchant : undefined
    }),

  SDK_getSlimMerchant: id =>
    slimStoreCache.get(id, async () => {
      const { result, data } = await orvix().merchants.getMultipleDetails([id])
      return result === 0 ? data?.[0] : undefined
    }),

  SDK_getMerchantPolicies: id =>
    policyCache.get(id, async () => {
      const { getReturnAndRefundPolicy, getPrivacyPolicy, getTermsAndConditions } = orvix()
      const [returnAndRefundPolicy, privacyPolicy, termsAndConditions] = await Promise.all([
        getReturnAndRefundPolicy(id).catch(() => null),
        getPrivacyPolicy(id).catch(() => null),
        getTermsAndConditions(id).catch(() => null),
      ])
      return { returnAndRefundPolicy, privacyPolicy, termsAndConditions }
    }),

  /** Returns those of the given stores that the backend proposes to the shopper. */
  SDK_preferredMerchants: ids =>
    orvix()
      .merchants.preferredMerchants(ids)
      .catch(() => null),
}
