import type { CartRefusal } from '../../bridge/cart-calls'
import { sameId } from '../../tools/same-id'
import { rememberStore } from '../store-picker/chosen-store'
import type { ProductOffersInlineWidget } from './product-offers-inline-widget'

/** Asks the shopper whether to empty the cart: it can't have the products of two stores. */
export function askToSwitchStore(offers: ProductOffersInlineWidget, { params }: CartRefusal) {
  const { currentMerchant: merchant, oldMerchant, cartStoreId } = offers
  if (!merchant || offers.errorModal) return
  // If the shopper has chosen another store meanwhile, the question about the refused product comes too late.
  if (!sameId(params.product.option?.merchant_id, merchant.id)) return
  const isOldStoreInCart = !cartStoreId || sameId(cartStoreId, oldMerchant?.id)
  const cartStoreName = (isOldStoreInCart && oldMerchant?.name) || 'the current merchant'
  const question = document.createElement('pm-elements.common-modal')
  Object.assign(question, {
    data: {
      message: `Oh snap! Looks like the option you selected isn’t available from ${cartStoreName}. Would you like to clear your cart and switch to ${merchant.name} instead?`,
      closeButtonText: 'No, keep my cart.',
      continueButtonText: 'Yes, clear my cart and switch my store.',
    },
  })
  question.addEventListener('modalClosed', event => {
    question.remove()
    offers.errorModal = undefined
    const keptStoreId = offers.cartStoreId ?? oldMerchant?.id
    if ((event as CustomEvent<boolean>).detail)
      offers.switchCartCallback?.({ oldMerchant, merchant, ...params })
    else if (keptStoreId) rememberStore(keptStoreId)
  })
  offers.errorModal = question
  offers.customElement?.after(question)
}
