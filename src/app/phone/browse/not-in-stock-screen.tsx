import type { ProductRecord } from '../../../client/records/product'
import { ProductTile } from '../../../products/product-tile'
import { titleCase } from '../../../tools/capitalize'
import { inBackground } from '../../../tools/in-background'
import { scanBarcode } from './scan-barcode'

interface NotInStockScreenProps {
  /** The scanned product, if the backend knows it. */
  product?: ProductRecord
  /** Products of the store that are similar to the scanned product. */
  otherProducts?: ProductRecord[]
}

/** Shows similar products if a scanned product isn't in stock. */
export function NotInStockScreen({ product, otherProducts = [] }: NotInStockScreenProps) {
  return (
    <div class="pm-content">
      <div class="not-in-stock">
        <h1>{titleCase(product?.name)}</h1>
        <p>Is not in stock, sorry about that :(</p>
        <button
          type="button"
          class="button-pellmora-outline"
          onClick={() => inBackground(scanBarcode())}
        >
          <i class="fa fa-scan" /> Scan another one
        </button>
        <p class="hr-sect">You might like:</p>
      </div>
      <div class="products-tile app-products">
        {otherProducts.map(other => (
          <ProductTile key={other.id} product={other} />
        ))}
      </div>
    </div>
  )
}
