/** The store's page on a merchant's site, which may be given by its path there. */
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

/** The same page, showing what these parameters name. */
export function storePageUrl(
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

/** Where a product has its page on the merchant's site. */
export function productPageUrl(
  storeUrl: string | undefined,
  id: string | undefined,
): string | undefined {
  return id ? storePageUrl(storeUrl, { 'product-id': id }) : undefined
}
