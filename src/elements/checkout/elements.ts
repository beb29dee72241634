import { lateView } from '../../pieces/late-view'
import { bringSheet } from '../../tools/later-parts'
import { element } from '../define-element'

/** Merchants have few pages with these: their scripts come with the first one, and their look, too. */
async function dressed<Part>(part: Promise<Part>): Promise<Part> {
  const [arrived] = await Promise.all([part, bringSheet('styles/checkout_elements')])
  return arrived
}

const Checkout = lateView(async () => (await dressed(import('./checkout'))).Checkout)

/** What sells something without a cart. Their names and inputs are known to merchants' pages. */
export const CHECKOUT = [
  element({
    name: 'pm-elements.checkout',
    view: Checkout,
    inputs: ['merchantId', 'context', 'contextId'],
  }),
]
