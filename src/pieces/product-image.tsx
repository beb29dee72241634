import { Component } from 'preact'
import type { ProductImages, ProductRecord } from '../client/records/product'
import { placeholderClass } from '../models/placeholder-class'
import { pictureLoading } from './picture-loading'
import { stopEvent } from './stop-event'

type Size = keyof ProductImages

interface ProductImageProps {
  product: Pick<ProductRecord, 'id' | 'name' | 'images' | 'merchants' | 'basic_category' | 'views'>
  size?: Size
  /** A smaller picture that shows until the right one has come. */
  preloadSize?: Size
  /** Where the product's name stands beside it, the picture says nothing of its own. */
  isNamed?: boolean
}

/** A product's picture. Until it has come, and when there is none, the silhouette of its kind. */
export class ProductImage extends Component<ProductImageProps> {
  /** Addresses that have arrived. */
  private readonly loaded = new Set<string>()

  render({ product, size = 'medium', preloadSize, isNamed }: ProductImageProps) {
    const pictures = product.images?.primary
    const wanted = pictures?.[size]
    const preview = preloadSize && pictures?.[preloadSize]
    const shown = [wanted, preview].find(address => address && this.loaded.has(address))
    return (
      <span class="product-image">
        <span class={`no-picture ${placeholderClass(product)} ${shown ? '' : 'loaded'}`} />
        {[...new Set([wanted, preview])].filter(Boolean).map(address => (
          <img
            key={address}
            class={address === shown ? 'loaded' : ''}
            loading={pictureLoading()}
            src={address}
            alt={isNamed || address !== wanted ? '' : (product.name ?? '')}
            decoding="async"
            onLoad={() => {
              this.loaded.add(address!)
              this.forceUpdate()
            }}
          />
        ))}
        {product.id && (
          // For search engines alone. Shoppers open the product by what stands around its picture.
          // biome-ignore lint/a11y/useAnchorContent: nobody else reads it
          <a
            href={`?product-id=${encodeURIComponent(product.id)}`}
            title={product.name}
            tabIndex={-1}
            aria-hidden
            onClick={stopEvent}
          />
        )}
      </span>
    )
  }
}
