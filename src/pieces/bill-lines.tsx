import type { ComponentChildren } from 'preact'
import type { PriceDescriptor } from '../client/records/order'

interface BillLinesProps {
  lines: readonly PriceDescriptor[]
  /** More lines, which show below `lines`. */
  children?: ComponentChildren
}

/** Shows what a price consists of, line by line: "Subtotal", "Tax", "Total". */
export function BillLines({ lines, children }: BillLinesProps) {
  return (
    <dl class="pm-bill" translate={false}>
      {lines.map(({ key, title, value }) => (
        <div key={key ?? title} class={key === 'total_amount' ? 'pm-bill-total' : undefined}>
          <dt data-hook="price-descriptor-title">{title}</dt>
          <dd data-hook="price-descriptor-value">{value}</dd>
        </div>
      ))}
      {children}
    </dl>
  )
}
