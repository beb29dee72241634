import { pellmoraWidget } from '../pellmora-widget'
import { call } from '../remote-function'
import { log } from './log'

/**
 * What a merchant's page says it is about, in its meta element "pellmora-object": a query for the
 * products that stores nearby may offer.
 */
type PageMetadata = Readonly<Record<string, unknown>>

declare module '../pellmora-widget' {
  interface PellmoraWidget {
    metadata?: typeof metadata
  }
}

export const metadata = {
  getPageMetaData(): PageMetadata {
    const raw = document.querySelector('[name="pellmora-object"]')?.getAttribute('content')
    try {
      const found = productQuery(JSON.parse(raw ?? ''))
      log('Got page metadata:', found)
      return found
    } catch (error) {
      log('Failed parsing metadata:', error)
      return { error: (error as Error).message, raw: raw ?? undefined }
    }
  },

  /** The input that the backend holds for a page. */
  getWidgetInputData(url: string): Promise<unknown> {
    return call('getWidgetInputData', url)
  },

  async getMetaData(url: string): Promise<unknown> {
    const found = this.getPageMetaData()
    return found.error || !Object.keys(found).length ? this.getWidgetInputData(url) : found
  },
}

pellmoraWidget.metadata ??= metadata

interface OldFormat {
  products?: { name?: string }[]
}

/** Pages written for the first widgets describe more than a query: of those the names count. */
function productQuery(content: PageMetadata & OldFormat): PageMetadata {
  const old = ['products', 'producers', 'sideBar', 'relatedProducts', 'noShow']
  if (!old.some(field => content[field])) return content || {}
  log('This is an old metadata format.')
  const names = (content.products || []).map(({ name }) => name).filter(Boolean)
  if (!names.length) return {}
  log('Processed an old metadata format:', { names })
  return { names }
}
