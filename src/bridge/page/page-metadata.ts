import { pellmoraWidget } from '../pellmora-widget'
import { call } from '../remote-function'
import { log } from './log'

/**
 * Says which products a merchant's page is about: `{ names: ['Red'] }`. The merchant writes this into a
 * `<meta>` element of the page, and we find stores that sell the products.
 */
type PageMetadata = Readonly<Record<string, unknown>>

declare module '../pellmora-widget' {
  interface SdkGlobal {
    metadata?: typeof metadata
  }
}

export const metadata = {
  /** Reads which products the page is about from its `<meta>` element. */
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

  /** Asks the backend which products the page at this URL is about. */
  getWidgetInputData(url: string): Promise<unknown> {
    return call('getWidgetInputData', url)
  },

  /** Finds out which products a page is about: from its `<meta>` element, or else from the backend. */
  async getMetaData(url: string): Promise<unknown> {
    const query = this.getPageMetaData()
    return query.error || !Object.keys(query).length ? this.getWidgetInputData(url) : query
  },
}

pellmoraWidget.metadata ??= metadata

interface OldFormat {
  products?: { name?: string }[]
}

/** Older pages have a longer format, from which we use only the products' names. */
function toProductQuery(content: PageMetadata & OldFormat): PageMetadata {
  const old = ['products', 'producers', 'sideBar', 'relatedProducts', 'noShow']
  if (!old.some(field => content[field])) return content || {}
  log('This is an old metadata format.')
  const names = (content.products || []).map(({ name }) => name).filter(Boolean)
  if (!names.length) return {}
  log('Processed an old metadata format:', { names })
  return { names }
}
