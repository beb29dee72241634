import type { ProductRecord } from '../client/records/product'
import { textOf } from '../tools/text-of'

/** The properties of a product, like `['country', 'France']`, without empty ones. */
export function getProductProperties({ additional_properties }: ProductRecord): [string, string][] {
  return Object.entries(additional_properties ?? {})
    .map(([name, value]): [string, string] => [name, textOf(value)])
    .filter(([, text]) => text.trim())
}
