import { customerStore } from './customer-store'
import { onOtherShopper } from './on-other-shopper'

/** For what is a shopper's own, and nobody after her may find. Returns its end. */
export function whenShopperLeaves(forget: () => void): () => void {
  const known = () => customerStore().getCustomer()?.id
  let id = known()
  return onOtherShopper(() => {
    if (id) forget()
    id = known()
  })
}
