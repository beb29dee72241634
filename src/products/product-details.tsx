/*
 * Renders what is known about one product: badge icons, description, a table of properties and, at
 * the end, the share bar. The description and the table disappear with their headings when they
 * have no content. The table's rows are the text pairs from `getProductProperties`. A tap on a
 * value turns its pair into a search with `createPropertyQuery` and passes it to
 * `onPropertyClick`, so the parent decides what to do with it. The search gets the value as the
 * record has it, while the page shows it in title case.
 */
import type { ComponentChildren } from 'preact'
import type { PropertyQuery } from '../bridge/widget-calls'
import type { ProductRecord } from '../client/records/product'
import { capitalize, titleCase } from '../tools/capitalize'
import { ElementHost } from '../view/element-host'
import { Markup } from '../view/markup'
import { getProductProperties } from './get-product-properties'
import { createPropertyQuery } from './option-choice'

interface ProductDetailsProps {
  product: ProductRecord
  /** Buttons to share the product. */
  shareBar?: ComponentChildren
  /** Lists other products with the same property. If missing, the properties are plain text. */
  onPropertyClick?(query: PropertyQuery): void
}

/** A product's description and properties. */
export function ProductDetails({ product, shareBar, onPropertyClick }: ProductDetailsProps) {
  // Blank values are gone already: `{ country: 'France', region: ' ' }` gives one row.
  const properties = getProductProperties(product)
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
                    {onPropertyClick ? (
                      <button
                        type="button"
                        class="pm-clear-button"
                        onClick={() => onPropertyClick(createPropertyQuery(name, value))}
                      >
                        {titleCase(value)}
                      </button>
                    ) : (
                      titleCase(value)
                    )}
                  </td>
                </tr>
              ))}
            </tbody>
          </table>
        </>
      )}
      {shareBar}
    </section>
  )
}
