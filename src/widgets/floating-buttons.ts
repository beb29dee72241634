import type { BuyButton } from './buy-button'

/** Every floating button of the page, the oldest first. */
export const floatingButtons: BuyButton[] = []
