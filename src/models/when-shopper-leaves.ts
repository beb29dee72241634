import { customerStore } from './customer-store'
import { onOtherShopper } from './on-other-shopper'

const known = () => customerStore().getCustomer()?.id

/** For what is a shopper's own, and nobody after her may find. Returns its end. */
export function whenShopperLeaves(forget: () => void): () => void {
  let id = known()
  return onOtherShopper(() => {
    if (id) forget()
    id = known()
  })
}

/** For what nobody sees until she is back: her session may have ended while she wrote it. Returns its end. */
export function whenOtherShopperComes(forget: () => void): () => void {
  let id = known()
  return onOtherShopper(() => {
    const now = known()
    if (!now || now === id) return
    if (id) forget()
    id = now
  })
}
