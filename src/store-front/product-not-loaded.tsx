import { NotLoaded } from '../pieces/not-loaded'
import { PRODUCT_GONE_TEXT } from './load-product'

interface ProductNotLoadedProps {
  /** Why the product doesn't show, in words for the shopper. */
  reason: string
  onRetry(): void
}

/** Shows in place of a product that the store no longer has, or that didn't load. */
export function ProductNotLoaded({ reason, onRetry }: ProductNotLoadedProps) {
  const title = reason === PRODUCT_GONE_TEXT ? 'This bottle isn’t here' : 'The bottle didn’t load'
  return <NotLoaded title={title} reason={reason} onRetry={onRetry} />
}
