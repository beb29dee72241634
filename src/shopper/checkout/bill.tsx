import type { ComponentChildren } from 'preact'
import type { PriceDescriptor } from '../../client/records/order'
import { BillLines, OutdatedHint } from '../../pieces/bill-lines'
import { Skeleton } from '../../pieces/skeleton'

interface BillProps {
  lines: readonly PriceDescriptor[]
  /** Whether the lines belong to an earlier choice, because a new bill hasn't loaded. They are then pale. */
  isOutdated?: boolean
  /** The line for the tip. */
  children?: ComponentChildren
}

/** Grey bars until the first bill has loaded. While a later bill loads, the last bill stays on the screen. */
export function BillSkeleton() {
  return (
    <>
      <Skeleton lines={['100%', '100%', '100%']} />
      <div class="payment-total" aria-hidden="true">
        <span class="pm-skeleton">Place Holder</span>
        <span class="pm-skeleton">Place Holder</span>
      </div>
    </>
  )
}

/**
 * What an order costs, line by line. The total sticks to the lower edge of the screen until the shopper has
 * scrolled to its place. This works only if the total is a direct child of the screen's form.
 */
export function Bill({ lines, isOutdated, children }: BillProps) {
  const total = lines.find(({ key }) => key === 'total_amount')
  return (
    <>
      <section>
        <BillLines
          lines={lines.filter(line => line !== total && line.key !== 'tip_amount')}
          isOutdated={isOutdated}
        />
        {children}
      </section>
      {total && (
        <p class="payment-total" role="status" aria-busy={isOutdated}>
          {total.title}{' '}
          <span class="pm-figure" translate={false}>
            {total.value}
            {isOutdated && <OutdatedHint />}
          </span>
        </p>
      )}
    </>
  )
}
