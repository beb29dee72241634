/*
 * Draws what a `SearchPreview` holds as one flat list: first a button for each suggested search,
 * then a link for each product. The component keeps no state of its own, and a tap goes back to
 * the caller through one of two callbacks. Until the first answer arrives, `results` is undefined
 * and the list is empty.
 */
import type { ProductRecord } from '../../client/records/product'
import { cartStore } from '../../models/cart-store'
import { productOption } from '../../models/option-texts'
import { ProductModel } from '../../models/product-model'
import { ChoiceLink } from '../../pieces/choice-link'
import { highlight } from '../../pieces/highlight'
import { ProductImage } from '../../pieces/product-image'
import { ProductPrice } from '../../pieces/product-price'
import { getProductProperties } from '../../products/get-product-properties'
import { capitalize, titleCase } from '../../tools/capitalize'
import { productPageUrl } from '../../tools/store-page-url'
import type { PreviewKeyword, SearchPreview } from './search-preview'

interface SearchSuggestionsProps {
  preview: SearchPreview
  storeUrl?: string
  onKeywordClick(keyword: PreviewKeyword): void
  onProductClick(product: ProductRecord): void
}

/** Suggested searches and products, with the typed words highlighted. */
export function SearchSuggestions(props: SearchSuggestionsProps) {
  const { preview, storeUrl, onKeywordClick, onProductClick } = props
  const { keywords = [], products = [] } = preview.results ?? {}
  // While a newer search loads, `searchedText` is already the new text, but the entries still
  // belong to the text before. The highlighting follows the new text.
  const highlighted = (text: string | undefined) => highlight(text, preview.searchedText)
  return (
    <>
      {keywords.map(keyword => (
        <button
          key={keyword.name}
          type="button"
          class="search-result"
          onClick={() => onKeywordClick(keyword)}
        >
          <i class="fa fa-search fa-small" />
          <span>{highlighted(capitalize(keyword.name, true))}</span>
        </button>
      ))}
      {products.map(product => {
        // The stock check and the price need the model, while the image, the texts and
        // `onProductClick` take the plain record.
        const model = new ProductModel(product)
        return (
          <ChoiceLink
            key={product.id}
            class="search-result search-product"
            href={productPageUrl(storeUrl, product.id)}
            onChoose={() => onProductClick(product)}
          >
            <span class={`pm-stage ${cartStore().isOutOfStock(model) ? 'sold-out' : ''}`}>
              <ProductImage product={product} size="thumbnail" hasNameBeside />
            </span>
            <span class="name">
              {highlighted(product.name)}
              <small class="pm-note">{highlighted(propertiesText(product))}</small>
            </span>
            <span class="search-price">
              <ProductPrice product={model} />
              <small class="pm-note">{optionsText(product)}</small>
            </span>
          </ChoiceLink>
        )
      })}
    </>
  )
}

/** The only option, like "750ml Bottle", or the number of options. */
function optionsText({ merchants }: ProductRecord): string {
  // Only the options of the first merchant count, so three options there give "3 Options",
  // whatever other merchants have.
  const options = merchants?.[0]?.product_options
  if (!options) return 'Size N/A'
  return options.length === 1 ? productOption(options[0]) : `${options.length} Options`
}

/**
 * Joins names and values into one string, so that typed words can be highlighted in both.
 */
function propertiesText(product: ProductRecord): string {
  return getProductProperties(product)
    .map(([name, value]) => `${titleCase(name)}: ${titleCase(value)}`)
    .join(', ')
}
