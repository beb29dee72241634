import { customerStore } from './customer-store'
import { onShopperChange } from './on-shopper-change'

const known = () => customerStore().getCustomer()?.id

/** For what is a shopper's own, and nobody after her may find. Returns its end. */
export function whenShopperSignsOut(forget: () => void): () => void {
  let id = known()
  return onShopperChange(() => {
    if (id) forget()
    id = known()
  })
}

/** For what nobody sees until she is back: her session may have ended while she wrote it. Returns its end. */
export function whenOtherShopperSignsIn(forget: () => void): () => void {
  let id = known()
  return onShopperChange(() => {
    const now = known()
    if (!now || now === id) return
    if (id) forget()
    id = now
  })
}
