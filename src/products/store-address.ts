/** The page of a merchant's site that shows what these parameters name. */
export function storeAddress(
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
export function productAddress(storeUrl: string | undefined, id: string): string | undefined {
  return storeAddress(storeUrl, { 'product-id': id })
}
