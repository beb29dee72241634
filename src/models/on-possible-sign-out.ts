import { customerStore } from './customer-store'
import { onShopperChange } from './on-shopper-change'

const getShopperId = () => customerStore().getCustomer()?.id

/**
 * Calls `forget` when the signed-in shopper may have signed out, in this tab or another one. The shopper may
 * still be the same, because other tabs report only that something has changed. Returns a function that stops
 * these calls.
 */
export function onPossibleSignOut(forget: () => void): () => void {
  let id = getShopperId()
  return onShopperChange(() => {
    if (id) forget()
    id = getShopperId()
  })
}

/**
 * Calls `forget` only when another shopper signs in, and not at a sign-out. This is for texts that a shopper is
 * writing when the session ends: they are hidden until the same shopper signs in again. Returns a function that
 * stops these calls.
 */
export function onOtherShopperSignIn(forget: () => void): () => void {
  let id = getShopperId()
  return onShopperChange(() => {
    const now = getShopperId()
    if (!now || now === id) return
    if (id) forget()
    id = now
  })
}
