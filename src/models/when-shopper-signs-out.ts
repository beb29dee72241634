import { customerStore } from './customer-store'
import { onShopperChange } from './on-shopper-change'

const shopperId = () => customerStore().getCustomer()?.id

/** Calls `forget` when the signed-in shopper may have signed out. Returns a function that stops it. */
export function whenShopperSignsOut(forget: () => void): () => void {
  let id = shopperId()
  return onShopperChange(() => {
    if (id) forget()
    id = shopperId()
  })
}

/**
 * Calls `forget` only when another shopper signs in, for texts that are hidden after a sign-out: the
 * session may have ended while the shopper was writing. Returns a function that stops it.
 */
export function whenOtherShopperSignsIn(forget: () => void): () => void {
  let id = shopperId()
  return onShopperChange(() => {
    const now = shopperId()
    if (!now || now === id) return
    if (id) forget()
    id = now
  })
}
