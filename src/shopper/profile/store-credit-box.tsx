/*
 * Renders one of two cards, and canUseStoreCredits decides which: a single line with the amount,
 * or a section with the progress, the minimum and what is missing. The figures come ready from the
 * credit's methods, asked with the same merchant, and the component keeps no state.
 */
import type { MerchantRecord } from '../../client/records/merchant'
import type { StoreCredit } from '../store-credit'

interface StoreCreditBoxProps {
  credit: StoreCredit
  merchant: MerchantRecord
}

/**
 * Shows the shopper's credit at a store, with a progress bar if the credit is still too low to pay with it.
 */
export function StoreCreditBox({ credit, merchant }: StoreCreditBoxProps) {
  const amount = credit.getStoreCreditFormatted(merchant)
  if (credit.canUseStoreCredits(merchant)) {
    return (
      <p class="pm-card pm-item">
        <i class="fa fa-usd pm-primary-alt-color" />
        <span class="pm-item-text">Store Credit</span>
        <strong translate={false}>{amount}</strong>
      </p>
    )
  }
  // The cap keeps the bar inside its frame: 130 becomes 100. Only the text is rounded, so 62.6
  // shows "63%" over a bar of 62.6%.
  const progress = Math.min(credit.getStoreCreditProgress(merchant), 100)
  return (
    <section class="store-credit pm-card">
      <h2 class="pm-primary-alt-color">Store Credit</h2>
      <strong translate={false}>{Math.round(progress)}%</strong>
      <div class="store-credit-bar">
        <div style={{ width: `${progress}%` }} />
      </div>
      <p class="pm-note" translate={false}>
        You have: {amount} ∘ You need: {credit.getMerchantMinimumStoreCreditFormatted(merchant)}
      </p>
      <p>
        Keep shopping you need {credit.missingStoreCreditsFormatted(merchant)} more store credit!
      </p>
    </section>
  )
}
