import type { ComponentChildren } from 'preact'
import { BillLines } from '../../pieces/bill-lines'
import { LongWait } from '../../pieces/long-wait'
import { BusyButton } from './busy-button'
import type { CheckoutStore } from './checkout-store'
import { Refusal } from './refusal'

interface CheckoutSumProps {
  store: CheckoutStore
  /** What she agrees to. */
  children: ComponentChildren
}

/** What it costs, and the button that buys it. */
export function CheckoutSum({ store, children }: CheckoutSumProps) {
  const { purchase, customer } = store
  const { prices, isPlacing = false, state } = purchase ?? {}
  // What a store refuses to strangers it may sell to whoever signs in.
  const problem = customer ? store.problem : ''
  const isUnpriced = purchase && problem && !prices && !purchase.canConfirm
  return (
    <>
      {prices ? <BillLines lines={prices} /> : !purchase?.problem && <BillToCome />}
      {children}
      {problem && <Refusal key={problem} text={problem} />}
      {isPlacing && <LongWait />}
      {isUnpriced ? (
        <button
          type="button"
          class="button-pellmora-outline"
          onClick={() => void purchase.preview()}
        >
          Try again
        </button>
      ) : (
        <BusyButton
          class="pm-btn"
          icon="credit-card"
          isBusy={isPlacing}
          disabled={!isPlacing && !store.canBuy}
          onClick={store.buy}
        >
          {state === 'unanswered' ? 'Order again' : 'Buy'}
        </BusyButton>
      )}
    </>
  )
}

/** As high as the bill of a club. */
function BillToCome() {
  return (
    <div class="pm-bill" aria-hidden="true">
      {[0, 1, 2, 3].map(() => (
        <div class="bill-to-come">
          <span class="pm-skeleton" />
          <span class="pm-skeleton" />
        </div>
      ))}
    </div>
  )
}
