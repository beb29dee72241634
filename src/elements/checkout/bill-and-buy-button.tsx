/*
 * Renders the end of a checkout: the bill, the accepted terms, a problem text, and one button that
 * either buys or loads the prices again. It keeps no state, so each render reads the
 * `CheckoutState`, and taps go back to its `buy` or to the purchase's `loadPrices`. Before the
 * item has loaded there is no purchase: grey bars replace the bill, and the button is disabled.
 */
import type { ComponentChildren } from 'preact'
import { BillLines } from '../../pieces/bill-lines'
import { LongWaitNote } from '../../pieces/long-wait-note'
import { BusyButton } from './busy-button'
import type { CheckoutState } from './checkout-state'
import { ErrorMessage } from './error-message'

interface BillAndBuyButtonProps {
  checkoutState: CheckoutState
  /** The terms that the shopper accepts. */
  children: ComponentChildren
}

export function BillAndBuyButton({ checkoutState, children }: BillAndBuyButtonProps) {
  const { purchase, customer } = checkoutState
  const { billRows, isOrdering = false, orderingState } = purchase ?? {}
  // Hides errors from guests: a store may refuse a guest, and accept the same shopper after the sign-in.
  const problem = customer ? checkoutState.problem : ''
  // Without a bill, the prices have to load again before anything can be bought. After a refused
  // order the bill can still be there, and then the buy button stays. A guest's `problem` is
  // empty, so guests get no retry.
  const canRetry = purchase && problem && !billRows && !purchase.canConfirm
  return (
    <>
      {purchase && billRows ? (
        <BillLines lines={billRows} isOutdated={!purchase.hasCurrentPrices} />
      ) : (
        !purchase?.problem && <BillSkeleton />
      )}
      {children}
      {problem && <ErrorMessage key={problem} text={problem} />}
      {isOrdering && <LongWaitNote />}
      {canRetry ? (
        <button
          type="button"
          class="button-pellmora-outline"
          onClick={() => void purchase.loadPrices()}
        >
          Try again
        </button>
      ) : (
        <BusyButton
          class="pm-btn"
          icon="credit-card"
          isBusy={isOrdering}
          disabled={!isOrdering && !checkoutState.canBuy}
          onClick={checkoutState.buy}
        >
          {orderingState === 'unanswered' ? 'Order again' : 'Buy'}
        </BusyButton>
      )}
    </>
  )
}

/** Grey bars in place of the bill's lines, until the bill has loaded. */
function BillSkeleton() {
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
