/** The full URL of a store's page on its merchant's website. `storeUrl` can be a path on that site. */
export function absoluteStoreUrl(
  storeUrl: string | undefined,
  site: string | undefined,
): string | undefined {
  try {
    return storeUrl && site ? new URL(storeUrl, site).href : undefined
  } catch {
    return undefined
  }
}

/** Adds parameters to the URL of a store's page. They say what the page shows. */
export function storeUrlWithParams(
  storeUrl: string | undefined,
  params: Record<string, string>,
): string | undefined {
  if (!storeUrl) return undefined
  try {
    const url = new URL(storeUrl)
    for (const name in params) url.searchParams.set(name, params[name]!)
    return url.href
  } catch {
    return undefined
  }
}

/** The URL at which the merchant's site shows a product. */
export function productPageUrl(
  storeUrl: string | undefined,
  id: string | undefined,
): string | undefined {
  return id ? storeUrlWithParams(storeUrl, { 'product-id': id }) : undefined
}
