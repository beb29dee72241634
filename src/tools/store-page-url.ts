/** The full address of a store's page on its merchant's website. `storeUrl` can be a path on that site. */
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

/** Adds parameters to the address of a store's page. They say what the page shows. */
export function storeUrlWithParams(
  storeUrl: string | undefined,
  params: Record<string, string>,
): string | undefined {
  if (!storeUrl) return undefined
  try {
    const address = new URL(storeUrl)
    for (const name in params) address.searchParams.set(name, params[name]!)
    return address.href
  } catch {
    return undefined
  }
}

/** The address at which the merchant's site shows a product. */
export function productPageUrl(
  storeUrl: string | undefined,
  id: string | undefined,
): string | undefined {
  return id ? storeUrlWithParams(storeUrl, { 'product-id': id }) : undefined
}
