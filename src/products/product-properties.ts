import type { ProductRecord } from '../client/records/product'
import { textOf } from '../tools/text-of'

/** What a store says of a product in single words, without the fields that it left empty. */
export function productProperties({ additional_properties }: ProductRecord): [string, string][] {
  return Object.entries(additional_properties ?? {})
    .map(([name, value]): [string, string] => [name, textOf(value)])
    .filter(([, text]) => text.trim())
}
