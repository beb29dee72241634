import type { OrderOption } from '../../client/records/order'

/** The extras of an order: what the store requires, and what is ticked and still offered. */
export function orderedOptions(
  offered: readonly OrderOption[],
  ticked: readonly OrderOption[],
): OrderOption[] {
  return offered.filter(({ key, required }) => required || ticked.some(other => other.key === key))
}
