import { signInIfNeeded } from '../account/sign-in-if-needed'
import { dataOrThrow } from '../client/data-or-throw'
import { orvix } from '../client/orvix'
import { messages } from '../common/message-service'
import { isBackendRefusal } from '../shopper/refusal'
import { joinRepeatedCalls } from '../tools/join-repeated-calls'

/**
 * Shown if the answer got lost. The card may have been redeemed: then a second try would only say that the
 * code isn't valid.
 */
const UNKNOWN_RESULT_TEXT =
  'We don’t know whether your gift card was applied. Please look at your store credit before you try again.'

/** The code of a gift card that the shopper redeems for store credit. */
export class GiftCode {
  text = ''
  isRedeeming = false

  constructor(
    private readonly merchantId: string,
    /** Called when the shopper may have more credit than before. */
    private readonly onCreditChange: () => void,
  ) {}

  readonly redeem = joinRepeatedCalls(async () => {
    const { text } = this
    if (!(await signInIfNeeded(this.merchantId))) return
    this.isRedeeming = true
    try {
      // A code that was copied from an email may have spaces around it.
      const redeemed = orvix().merchants.redeemGiftCard(this.merchantId, text.trim())
      const successText = await dataOrThrow(redeemed)
      messages().success(successText ?? '')
      if (this.text === text) this.text = ''
      this.onCreditChange()
    } catch (failure) {
      messages().failure(failure, isBackendRefusal(failure) ? undefined : UNKNOWN_RESULT_TEXT)
      if (!isBackendRefusal(failure)) this.onCreditChange()
    } finally {
      this.isRedeeming = false
    }
  })
}
