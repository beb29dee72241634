/*
 * Lets the shopper add a number of units or a whole case to the cart, or shows a disabled button
 * if the product is out of stock. The cart service decides what is offered, what is already in the
 * cart and whether it is busy, and `render` asks it anew each time. The component itself keeps
 * only the quantity and which button was tapped last.
 */
import { Component } from 'preact'
import { sendAnalytics } from '../../bridge/analytics/analytics-action'
import type { ProductModel } from '../../models/product-model'
import { FixedAriaLabelButton } from '../../pieces/fixed-aria-label-button'
import type { PublicText } from '../../tools/public-text'
import { cart } from '../services/cart'
import { type ProductInput, ProductModelCache } from './product-model-cache'
import { ProductQuantity } from './product-quantity'

interface CartActionsProps {
  product?: ProductInput
  /** Not a style guide, but additional CSS classes for the buttons. */
  styleGuide?: string
}

/** The buttons that put a product into the cart: single units, or a whole case. */
export class ProductCartActions extends Component<CartActionsProps> {
  private readonly modelCache = new ProductModelCache()
  /**
   * Starts at one unit. `ProductQuantity` shows this number and reports changes to it, and
   * `addUnits` reads it at the moment of the tap.
   */
  private quantity = 1
  /** While the cart is busy, only the button that was tapped last shows a spinner. */
  private wasCaseTapped = false

  private addCase(product: ProductModel) {
    const { id, name, option } = product
    const label = JSON.stringify({
      product_id: id,
      option_id: option?.id ?? option?.option_id,
      product_name: name,
      current_quantity: option?.quantity,
      merchant_id: option?.merchant_id,
    })
    sendAnalytics('trackEvent', {
      category: 'Cart',
      action: 'addCaseToCart',
      label: label as PublicText,
    })
    // Set before the call to the cart, so that a render during that call already puts the spinner
    // on the case button.
    this.wasCaseTapped = true
    cart().addCaseToCart(product)
  }

  private addUnits(product: ProductModel) {
    // Without this reset, the spinner would show on the case button after an earlier tap there.
    this.wasCaseTapped = false
    cart().increaseQuantityBy(product, this.quantity)
  }

  render({ product, styleGuide = '' }: CartActionsProps) {
    const model = this.modelCache.getModel(product)
    if (!model) return null
    const cartStore = cart()
    // Only for the caption of the case button. `addCase` passes no number of units, so the cart
    // itself works out how many to add.
    const unitsInCase = cartStore.requiredCaseQuantity(model.option)
    const isCaseInCart = cartStore.isCaseInCart(model)
    // A case takes precedence: if the cart holds one, the case button gets the check mark and the
    // unit button still says "Add To Cart", whatever `isInCart` returns.
    const areUnitsInCart = !isCaseInCart && Boolean(cartStore.isInCart(model))
    // One state for both buttons. `wasCaseTapped` then picks the one with the spinner. Before any
    // tap here, that is the unit button.
    const isBusy = cartStore.isBusyWith(model)
    // Not enough by itself to show the case button, which also needs an option quantity above 0,
    // like the unit button. A missing quantity becomes NaN, which isn't above 0, so both stay
    // hidden.
    const isCaseOffered = cartStore.isCaseAvailable(model)
    const productName = model.name && <span class="pm-unseen">: {model.name}</span>
    return (
      <div
        class={`pm-element cart-actions cart-actions-container ${styleGuide} ${isCaseOffered ? '' : 'single-action'}`}
        data-hook="cart-actions"
      >
        {Number(model.option?.quantity) > 0 && (
          <>
            <span id="product-quantity" data-hook="product-quantity">
              <ProductQuantity
                product={model}
                quantity={this.quantity}
                styleGuide={styleGuide}
                optionSelected={quantity => {
                  this.quantity = quantity
                }}
              />
            </span>
            <FixedAriaLabelButton
              fixedAriaLabel="add-to-cart"
              icon={areUnitsInCart ? 'fa-check-circle' : 'fa-shopping-cart'}
              class="pm-btn"
              data-hook="add-to-cart-button"
              isBusy={isBusy && !this.wasCaseTapped}
              onClick={() => this.addUnits(model)}
            >
              {areUnitsInCart ? 'Added To Cart' : 'Add To Cart'}
              {productName}
            </FixedAriaLabelButton>
            {isCaseOffered && (
              <FixedAriaLabelButton
                fixedAriaLabel="add-case-to-cart"
                icon={isCaseInCart ? 'fa-check-circle' : 'fa-shopping-cart'}
                class="button-pellmora-outline"
                data-hook="add-case-button"
                isBusy={isBusy && this.wasCaseTapped}
                onClick={() => this.addCase(model)}
              >
                {isCaseInCart ? 'Added a Case ' : 'Add a Case '}
                <small>{unitsInCase} units</small>
                {productName}
              </FixedAriaLabelButton>
            )}
          </>
        )}
        {cartStore.isOutOfStock(model) && (
          <UnavailableButton isCallable={cartStore.shouldCallForAvailability(model)} />
        )}
      </div>
    )
  }
}

/**
 * Disabled in either case. `isCallable` changes the icon and the text, but a tap does nothing.
 */
function UnavailableButton({ isCallable }: { isCallable: boolean }) {
  return (
    <button type="button" class="button-pellmora-outline" data-hook="out-of-stock" disabled>
      <i class={`fa ${isCallable ? 'fa-phone' : 'fa-ban'}`} />
      <span data-hook="out-of-stock-text">
        {isCallable ? 'Call for Availability' : 'Out Of Stock'}
      </span>
    </button>
  )
}
