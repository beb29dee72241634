import { productPicture } from './pictures/product'
import type { Shop } from './state/shop'

export interface Resource {
  type: string
  text: string
}

const heights: Record<string, number> = {
  original: 1200,
  large: 800,
  medium: 400,
  small: 200,
  thumbnail: 100,
}

/** Pictures and pages: whatever the records give the address of. */
export function resourceAt(url: URL, shop: Shop): Resource | undefined {
  const [, kind, family = '', file = ''] = decodeURIComponent(url.pathname).split('/')
  const name = file.replace(/\.\w+$/, '')
  if (kind !== 'pictures') return undefined
  if (family === 'product') {
    const product = shop.products.find(({ id }) => id === name)
    const height = heights[url.searchParams.get('size') ?? 'medium'] ?? 400
    return product && picture(productPicture(product, height))
  }
  return undefined
}

function picture(text: string): Resource {
  return { type: 'image/svg+xml', text }
}
