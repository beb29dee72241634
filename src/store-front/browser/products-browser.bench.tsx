/*
 * Times the redraw of a filled product list, with a fixed answer in place of the backend. The list
 * is loaded through a cache of its own before the measurement, and the browsers drawn later find
 * it there by history entry, store and search.
 */
import { orvix } from '../../client/orvix'
import { measureRedraw, type RedrawTimes } from '../../view/redraw.bench'
import { PAGE_SIZE, ProductListCache, productListCache } from './product-list'
import { ProductsBrowser } from './products-browser'

const QUERY = { text: 'wine' }

/** How many lists are drawn together: a single list takes less time than a browser can measure. */
const LIST_COUNT = 10

/** Measures the drawing of a list with two pages of results. */
export async function measureListDrawing(): Promise<RedrawTimes> {
  const products = Array.from({ length: PAGE_SIZE }, (_, id) => ({
    id: String(id),
    name: `Wine No. ${id}`,
    merchants: [{ merchant_id: '1', product_options: [{ option_id: String(id), price: 10 + id }] }],
  }))
  // Must come before getList(), which sends the first request.
  orvix()._performAjaxCall = async () => ({ result: 0, data: { products } })
  const lists = new ProductListCache()
  productListCache.provide(() => lists)
  const { productsScroller: scroller } = lists.getList('bench', '1', QUERY)
  // Both pages repeat the same ids; the loop ends at 36 products.
  while (scroller.getResults().length < 2 * PAGE_SIZE) {
    await new Promise(requestAnimationFrame)
    await scroller.fetchResults()
  }
  // These props must match the getList() call above, or the browsers would begin lists that are
  // still loading.
  const { withRedrawMs, withPreactMs } = await measureRedraw(
    () => (
      <>
        {Array.from({ length: LIST_COUNT }, () => (
          <ProductsBrowser
            merchantId="1"
            queryParams={QUERY}
            historyEntry="bench"
            itemStyle="tile"
            paging="buttons"
          />
        ))}
      </>
    ),
    () => {},
  )
  // Back to the time of one list: 50 ms for ten gives 5 ms.
  return { withRedrawMs: withRedrawMs / LIST_COUNT, withPreactMs: withPreactMs / LIST_COUNT }
}
