import type { Shop } from './state/shop'

export interface Resource {
  type: string
  text: string
}

/** Pictures and pages: whatever the records give the address of. */
export function resourceAt(url: URL, shop: Shop): Resource | undefined {
  const [, kind, family = '', name = ''] = decodeURIComponent(url.pathname).split('/')
  if (kind !== 'pictures' || !shop || !family || !name) return undefined
  return {
    type: 'image/svg+xml',
    text: `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 300 400"><rect x="110" y="60" width="80" height="300" rx="20" fill="#264b3a"/></svg>`,
  }
}
