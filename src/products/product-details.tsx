import type { PropertyQuery } from '../bridge/widget-calls'
import type { ProductRecord } from '../client/records/product'
import { ShareBar } from '../common/share-bar'
import { capitalize, titleCase } from '../tools/capitalize'
import { ElementHost } from '../view/element-host'
import { Markup } from '../view/markup'
import { propertyQuery } from './product-choice'
import { productProperties } from './product-properties'

interface ProductAboutProps {
  product: ProductRecord
  /** The page to which a shared link leads; without it, there is nothing to share. */
  shareUrl?: string
  onPropertyClick?(query: PropertyQuery): void
}

/** What the store tells of a product. Each of its properties leads to others that share it. */
export function ProductDetails({ product, shareUrl, onPropertyClick }: ProductAboutProps) {
  const properties = productProperties(product)
  return (
    <section class="about">
      <ElementHost
        name="pm-elements.product-badge-icons"
        inputs={{ product, isHorizontalView: true }}
      />
      {product.description && (
        <>
          <h2>Description:</h2>
          <Markup class="product-description" text={product.description} />
        </>
      )}
      {properties.length > 0 && (
        <>
          <h2>Properties</h2>
          <table class="properties">
            <tbody>
              {properties.map(([name, value]) => (
                <tr key={name}>
                  <th scope="row">{capitalize(name)}</th>
                  <td>
                    <button
                      type="button"
                      class="pm-clear-button"
                      onClick={() => onPropertyClick?.(propertyQuery(name, value))}
                    >
                      {titleCase(value)}
                    </button>
                  </td>
                </tr>
              ))}
            </tbody>
          </table>
        </>
      )}
      {shareUrl && <ShareBar baseUrl={shareUrl} type="product" id={product.id} />}
    </section>
  )
}
