/*
 * Supplies `BackInStockForm` with its address and store. The address comes from a lookup and from
 * later changes, while the product model supplies the id, the size and the selected store. The
 * model's id is the form's key, so another product starts with an empty form.
 */
import { Component } from 'preact'
import { logIfBug } from '../../tools/bugs'
import { findShopperAddress, onHomeAddressChange } from '../services/shopper-address'
import { BackInStockForm } from './back-in-stock-form'
import { type ProductInput, ProductModelCache } from './product-model-cache'

/** A `BackInStockForm` that finds out the shopper's address and the product's store by itself. */
export class BackInStockFormWithAddress extends Component<{ product?: ProductInput }> {
  private readonly modelCache = new ProductModelCache()
  private address?: object
  private stopListening = () => {}

  override async componentDidMount() {
    // Listening starts before the lookup, so a change during the wait isn't missed.
    this.stopListening = onHomeAddressChange(known => {
      this.address = known
    })
    const found = await findShopperAddress().catch(logIfBug)
    // An address heard during the lookup is newer and stays; the result only fills a gap.
    this.address ??= found
  }

  override componentWillUnmount() {
    this.stopListening()
  }

  render({ product }: { product?: ProductInput }) {
    const model = this.modelCache.getModel(product)
    if (!model) return null
    return (
      <BackInStockForm
        key={model.id}
        addressObj={this.address}
        productId={model.id}
        productQuery={[model.option?.option_params]}
        merchantId={model.getSelectedMerchant()?.merchant_id}
      />
    )
  }
}
