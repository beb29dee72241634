import { Component } from 'preact'
import type { ProductImages, ProductRecord } from '../client/records/product'
import { placeholderClass } from '../models/placeholder-class'
import { pictureLoading } from './picture-loading'
import { stopEvent } from './stop-event'

type Size = keyof ProductImages

interface ProductImageProps {
  product: Pick<ProductRecord, 'id' | 'name' | 'images' | 'merchants' | 'basic_category' | 'views'>
  size?: Size
  /** A smaller picture, which shows until the picture of the right size has loaded. */
  preloadSize?: Size
  /** Whether the product's name is written beside the picture. Then the picture needs no `alt` text. */
  hasNameBeside?: boolean
}

/** A product's picture. Until it has loaded, or if there is none, a drawing for this kind of product shows. */
export class ProductImage extends Component<ProductImageProps> {
  /** The URLs of the pictures that have loaded. */
  private readonly loadedUrls = new Set<string>()

  render({ product, size = 'medium', preloadSize, hasNameBeside }: ProductImageProps) {
    const pictures = product.images?.primary
    const wanted = pictures?.[size]
    const smallPicture = preloadSize && pictures?.[preloadSize]
    const shown = [wanted, smallPicture].find(address => address && this.loadedUrls.has(address))
    return (
      <span class="product-image">
        <span class={`no-picture ${placeholderClass(product)} ${shown ? '' : 'loaded'}`} />
        {[...new Set([wanted, smallPicture])].filter(Boolean).map(address => (
          <img
            key={address}
            class={address === shown ? 'loaded' : ''}
            loading={pictureLoading()}
            src={address}
            alt={hasNameBeside || address !== wanted ? '' : (product.name ?? '')}
            decoding="async"
            onLoad={() => {
              this.loadedUrls.add(address!)
              this.forceUpdate()
            }}
          />
        ))}
        {product.id && (
          // This link is for search engines. Shoppers tap the element around the picture instead.
          // biome-ignore lint/a11y/useAnchorContent: only search engines read it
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
