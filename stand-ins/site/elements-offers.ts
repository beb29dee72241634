/*
 * Puts a product offers element for two stores on the page and plays the part of the site around
 * it. The element reports a change of store, the latest change is kept in a variable, and the
 * cart's events then decide what happens with it. A successful cart change makes the store the
 * remembered one, while an error about several merchants opens a question whose answer either
 * empties the cart or takes the choice back.
 */
import { pellmoraWidget } from '../../src/bridge/pellmora-widget'
import { call, register } from '../../src/bridge/remote-function'
import type { MerchantRecord } from '../../src/client/records/merchant'
import { CartStore } from '../../src/models/cart-store'
import { openElementSite } from './pieces/element-site'

const STORES = ['64b0c7d1e2f3a4b5c6d7e801', '64b0c7d1e2f3a4b5c6d7e802']
/** Under which the site remembers the store that the shopper used last. */
const LAST_STORE = 'pm_currentMerchantId'

interface Change {
  oldMerchant?: MerchantRecord
  merchant: MerchantRecord
  previousOption: object
}

/**
 * The position in this list becomes the option's id, from size-0 for the bottle of 750 ml to
 * size-2 for the magnum.
 */
const sizes = [
  { quantity: 750, measure: 'ml', unit: 'bottle' },
  { quantity: 375, measure: 'ml', unit: 'bottle' },
  { quantity: 1.5, measure: 'l', unit: 'magnum' },
]

openElementSite(() => {
  pellmoraWidget.__currentWidgetName = 'ProductOffers'
  const place = document.getElementById('offers') as HTMLElement
  const offers = document.createElement('pm-elements.product-offers-wrapper')
  Object.assign(offers, {
    merchantIds: STORES,
    productId: 'delorvaux-brut',
    productOptions: sizes.map((size, position) => ({
      option_id: `size-${position}`,
      option_params: { size },
      query: [size],
    })),
    currentMerchantId: localStorage.getItem(LAST_STORE) ?? '',
  })

  // Stays undefined until the shopper first changes the store; the cart handlers below do nothing
  // without it.
  let change: Change | undefined
  offers.addEventListener('merchantChanged', event => {
    change = (event as CustomEvent<Change>).detail
    // The element gets the new merchant back as a property, so the page confirms the change.
    Object.assign(offers, { merchant: change.merchant })
  })
  place.append(offers)

  const cart = new CartStore('ProductOffers')
  // The store is remembered when the cart changes and not when the shopper merely looks at another
  // store's offer.
  cart.onCartChange(() => {
    if (change) localStorage.setItem(LAST_STORE, change.merchant.id)
  })
  /** A cart holds one store's bottles: whoever wants another's has to decide. */
  register('Cart_addToCart_Error', async ({ errorType, params }) => {
    if (errorType !== 'MultipleMerchantsError' || !change) return
    // Taken out before the question opens, so a later merchantChanged event can't alter what the
    // answer refers to.
    const { oldMerchant, merchant, previousOption } = change
    const question = document.createElement('pm-elements.common-modal')
    const from = oldMerchant?.name ?? 'the current merchant'
    Object.assign(question, {
      data: {
        message: `Oh snap! Looks like the option you selected isn’t available from ${from}. Would you like to clear your cart and switch to ${merchant.name} instead?`,
        closeButtonText: 'No, keep my cart.',
        continueButtonText: 'Yes, clear my cart and switch my store.',
      },
    })
    question.addEventListener('modalClosed', event => {
      question.remove()
      if ((event as CustomEvent<boolean>).detail) {
        // Clearing has to come before adding, or the new bottle would still meet the other store's
        // bottles in the cart.
        call('Cart_clearCart')
        cart.addToCart(params.product, params.quantity)
      } else {
        // A refusal restores the earlier option and the earlier store. Without an old merchant,
        // the remembered store stays as it is.
        Object.assign(offers, { option: previousOption })
        if (oldMerchant) localStorage.setItem(LAST_STORE, oldMerchant.id)
      }
    })
    place.append(question)
  })
})
