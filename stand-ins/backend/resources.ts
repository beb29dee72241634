import { drawStaticMap } from '../maps/static-map'
import { productPicture } from './pictures/product'
import { scenePicture } from './pictures/scenes'
import {
  drawBarcode,
  drawCocktail,
  drawMakerLogo,
  drawPaymentCard,
  drawStoreBuilding,
  drawStoreLogo,
} from './pictures/signs'
import { legalDocument } from './shop/legal-documents'
import type { Database } from './state/database'

interface Resource {
  type: string
  text: string
}

/** Finds the picture or legal document at an address of the backend. */
export function findResource(url: URL, database: Database): Resource | undefined {
  const [, kind, family = '', file = ''] = decodeURIComponent(url.pathname).split('/')
  const name = file.replace(/\.\w+$/, '')
  // Pictures of maps replace those of the real maps service.
  if (kind === 'pictures' && family === 'map')
    return createResource('image/svg+xml', drawStaticMap(url.searchParams))
  if (kind === 'pictures') {
    const size = url.searchParams.get('size') ?? ''
    return createResource('image/svg+xml', drawPicture(family, name, size, database))
  }
  if (kind === 'documents') {
    const store = database.stores.find(({ id }) => id === family)
    return createResource('text/html; charset=utf-8', store && legalDocument(name, store.name))
  }
  return undefined
}

function createResource(type: string, text: string | undefined): Resource | undefined {
  return text === undefined ? undefined : { type, text }
}

/** The height in pixels for each `size` in the address of a product's picture. */
const pictureHeights: Record<string, number> = {
  original: 1200,
  large: 800,
  medium: 400,
  small: 200,
  thumbnail: 100,
}

function drawPicture(
  family: string,
  name: string,
  size: string,
  database: Database,
): string | undefined {
  switch (family) {
    case 'product': {
      const product = database.products.find(({ id }) => id === name)
      return product && productPicture(product, pictureHeights[size] ?? 400)
    }
    case 'logo':
      return drawStoreLogo(name)
    case 'storefront':
      return drawStoreBuilding(name)
    case 'maker':
      return drawMakerLogo(name)
    case 'card':
      return drawPaymentCard(name)
    case 'barcode':
      return drawBarcode(name)
    case 'drink':
      return drawCocktail(name)
    default:
      return scenePicture(family, name, database)
  }
}

/** Adds the origin to the URLs of pictures and documents. The records in the database contain only paths. */
export function completeResourceUrls(json: string, origin: string): string {
  return json.replace(/"(\/(?:pictures|documents)\/)/g, `"${origin}$1`)
}
