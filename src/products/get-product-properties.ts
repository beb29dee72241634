import type { ProductRecord } from '../client/records/product'
import { toText } from '../tools/to-text'

/** The properties of a product, like `['country', 'France']`, without empty ones. */
export function getProductProperties({ additional_properties }: ProductRecord): [string, string][] {
  return Object.entries(additional_properties ?? {})
    .map(([name, value]): [string, string] => [name, toText(value)])
    .filter(([, text]) => text.trim())
}
