import type { ClubAddonRecord } from '../client/records/club'
import { BillLines } from '../pieces/bill-lines'
import { titleCase } from '../tools/capitalize'
import { formatMoney } from '../tools/money'
import { offerType } from '../tools/offer-type'
import { sumAmounts } from '../tools/sum-amounts'

type Fact = [title: string, value: string | undefined, isBold?: boolean]

/** A list of titles and values about a membership. A title without a value is left out. */
export function SubscriptionFacts({ facts }: { facts: readonly Fact[] }) {
  return (
    <dl class="club-facts">
      {facts.map(
        ([title, value, isBold]) =>
          value && (
            <div key={title}>
              <dt>{title}</dt>
              <dd>{isBold ? <b>{value}</b> : value}</dd>
            </div>
          ),
      )}
    </dl>
  )
}

/** How the bottles reach the member, as in "Pickup". */
export function offerTypeText(type?: string): string {
  return titleCase(offerType(type))
}

/** The last digits of a payment card, as in "**** 4242". */
export function paymentCardText(last4?: string): string {
  return last4 ? `**** ${last4}` : ''
}

type Amount = number | string | undefined

interface SubscriptionAmounts {
  subtotal: Amount
  delivery_fee?: Amount
  shipping_fee?: Amount
  /** What every member gets and pays for besides the bottles, like a piece of cheese. */
  addons?: readonly ClubAddonRecord[]
  tax_amount: Amount
  total_amount: Amount
}

/** The bill that a member pays in each cycle, like every month. A fee of 0 is left out. */
export function SubscriptionBill(amounts: SubscriptionAmounts) {
  const { subtotal, delivery_fee, shipping_fee, tax_amount, total_amount } = amounts
  const fees = [
    { title: 'Delivery Fee:', value: delivery_fee },
    { title: 'Shipping Fee:', value: shipping_fee },
  ]
  const lines = [
    { title: 'Subtotal Amount:', value: subtotal },
    ...fees.filter(({ value }) => Number(value) > 0),
    ...addonLines(amounts),
    { title: 'Tax Amount:', value: tax_amount },
    { key: 'total_amount', title: 'Total Amount:', value: total_amount },
  ]
  return <BillLines lines={lines.map(line => ({ ...line, value: formatMoney(line.value) }))} />
}

/**
 * The add-ons, and one line for the rest of the total: the backend's record of a membership doesn't name the
 * plan that the member has chosen.
 */
function addonLines(amounts: SubscriptionAmounts): { title: string; value: Amount }[] {
  const { subtotal, delivery_fee, shipping_fee, addons = [], tax_amount, total_amount } = amounts
  const named = addons.map(addon => ({ title: `${addon.description}:`, value: addon.total_amount }))
  if (total_amount == null) return named
  const missing = minus(total_amount, [subtotal, delivery_fee, shipping_fee, tax_amount])
  const unnamed = minus(
    missing,
    named.map(({ value }) => value),
  )
  // The add-ons are those that the club has now. If they cost more than the total leaves for them, they are
  // newer than this membership, which has none of them.
  const [lines, rest] = unnamed < 0 ? [[], missing] : [named, unnamed]
  return rest ? [...lines, { title: rest > 0 ? 'Add-ons:' : 'Discount:', value: rest }] : lines
}

function minus(total: Amount, parts: readonly Amount[]): number {
  return sumAmounts([total, -sumAmounts(parts)])
}
