import { pellmoraWidget } from '../pellmora-widget'
import { call } from '../remote-function'
import { log } from './log'

/**
 * A query for the products that a merchant's page is about. The page has it in its meta element
 * "pellmora-object", and we look for stores nearby that offer these products.
 */
type PageMetadata = Readonly<Record<string, unknown>>

declare module '../pellmora-widget' {
  interface SdkGlobal {
    metadata?: typeof metadata
  }
}

/** Finds out which products a merchant's page is about. */
export const metadata = {
  /** The query from the page's meta element. */
  getPageMetaData(): PageMetadata {
    const raw = document.querySelector('[name="pellmora-object"]')?.getAttribute('content')
    try {
      const query = toProductQuery(JSON.parse(raw ?? ''))
      log('Got page metadata:', query)
      return query
    } catch (error) {
      log('Failed parsing metadata:', error)
      return { error: (error as Error).message, raw: raw ?? undefined }
    }
  },

  /** The backend's product query for a page's address, for pages without a query in their meta element. */
  getWidgetInputData(url: string): Promise<unknown> {
    return call('getWidgetInputData', url)
  },

  /** The query from the page's meta element, or else the backend's. */
  async getMetaData(url: string): Promise<unknown> {
    const query = this.getPageMetaData()
    return query.error || !Object.keys(query).length ? this.getWidgetInputData(url) : query
  },
}

pellmoraWidget.metadata ??= metadata

interface OldFormat {
  products?: { name?: string }[]
}

/** Older pages describe their products in a longer format, from which we use only the products' names. */
function toProductQuery(content: PageMetadata & OldFormat): PageMetadata {
  const old = ['products', 'producers', 'sideBar', 'relatedProducts', 'noShow']
  if (!old.some(field => content[field])) return content || {}
  log('This is an old metadata format.')
  const names = (content.products || []).map(({ name }) => name).filter(Boolean)
  if (!names.length) return {}
  log('Processed an old metadata format:', { names })
  return { names }
}
