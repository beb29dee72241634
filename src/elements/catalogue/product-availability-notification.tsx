/*
 * Passes an `AvailabilityForm` the product's id, option and merchant, plus an address from two
 * sources: a one-time lookup and a listener for later changes. The form's key is the product's id,
 * so another product gets a new form.
 */
import { Component } from 'preact'
import { logIfBug } from '../../tools/bugs'
import { onHomeAddressChange, shopperAddress } from '../services/shopper-address'
import { AvailabilityForm } from './availability-form'
import { type ProductInput, ShownProduct } from './shown-product'

/** An `AvailabilityForm` that itself finds out the shopper's address and the product's store. */
export class ProductAvailabilityNotification extends Component<{ product?: ProductInput }> {
  private readonly shownProduct = new ShownProduct()
  private address?: object
  private stopListening = () => {}

  /**
   * Listens before the lookup starts, so that a change during the wait isn't missed.
   */
  override async componentDidMount() {
    this.stopListening = onHomeAddressChange(known => {
      this.address = known
    })
    const found = await shopperAddress().catch(logIfBug)
    // An address that the listener has already stored is newer, so the lookup's result must not
    // replace it.
    this.address ??= found
  }

  override componentWillUnmount() {
    this.stopListening()
  }

  render({ product }: { product?: ProductInput }) {
    const model = this.shownProduct.modelOf(product)
    if (!model) return null
    return (
      <AvailabilityForm
        key={model.id}
        addressObj={this.address}
        productId={model.id}
        productQuery={[model.option?.option_params]}
        merchantId={model.getSelectedMerchant()?.merchant_id}
      />
    )
  }
}
