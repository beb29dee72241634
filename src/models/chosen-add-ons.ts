import type { ModifierChoice } from '../client/records/cart'
import type { ProductModifier, ProductOptionRecord } from '../client/records/product'
import { sameId } from '../tools/same-id'

/** Finds the add-ons of a stored cart among those that the option has now, with their current fees. */
export function findChosenAddOns(
  option: ProductOptionRecord,
  stored?: readonly ModifierChoice[] | null,
): ProductModifier[] {
  return (stored ?? []).flatMap(
    choice => option.product_modifiers?.find(({ id }) => sameId(id, addOnId(choice))) ?? [],
  )
}

export function addOnId({ key }: ModifierChoice): string | undefined {
  return String(key).split('_')[0]
}
