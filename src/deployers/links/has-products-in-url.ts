import { getCurrentURL } from '../../bridge/page/page-address'
import { translate } from '../../bridge/store-site-url'
import { decodePercentEscapes } from '../../tools/decode-percent-escapes'

/** Whether the page's address names a product or a list of products, and not only the page with the shop. */
export function hasProductsInUrl(merchantId: string): boolean {
  const route = translate(merchantId, getCurrentURL())
  const inHash = /#\/widget\/\w+\/(search|product|containers\?)/
  return (
    route !== `/widget/${merchantId}/containers` || inHash.test(decodePercentEscapes(location.hash))
  )
}
