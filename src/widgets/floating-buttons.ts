import type { BuyButton } from './buy-button'

/** All floating buttons of the page, in the order in which they were made. */
export const floatingButtons: BuyButton[] = []
