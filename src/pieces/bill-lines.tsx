import type { ComponentChildren } from 'preact'
import type { PriceDescriptor } from '../client/records/order'

interface BillLinesProps {
  lines: readonly PriceDescriptor[]
  /** Whether the amounts belong to an earlier choice, because new ones haven't loaded. They are then pale. */
  isOutdated?: boolean
  /** More lines, which show below `lines`. */
  children?: ComponentChildren
}

/** Shows what a price consists of, line by line: "Subtotal", "Tax", "Total". */
export function BillLines({ lines, isOutdated, children }: BillLinesProps) {
  return (
    <dl class="pm-bill" translate={false} aria-busy={isOutdated}>
      {lines.map(({ key, title, value }) => (
        <div key={key ?? title} class={key === 'total_amount' ? 'pm-bill-total' : undefined}>
          <dt data-hook="price-descriptor-title">{title}</dt>
          <dd data-hook="price-descriptor-value">
            {value}
            {isOutdated && key === 'total_amount' && <OutdatedHint />}
          </dd>
        </div>
      ))}
      {children}
    </dl>
  )
}

/** Tells screen readers what others see by the pale colour. */
export function OutdatedHint() {
  return <span class="pm-unseen">, not up to date</span>
}
