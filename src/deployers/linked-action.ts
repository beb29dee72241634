import { getQueryStringParam } from '../bridge/page/page-address'
import { decoded } from '../tools/decoded'

/** What a link to the merchant's page would have the store front do: `#performAction=…`. */
export function linkedAction(): { action: string; params?: object } | undefined {
  const text = decoded(getQueryStringParam('performAction') ?? '')
  try {
    const found = JSON.parse(text)
    if (typeof found?.action === 'string') return found
  } catch {
    // Whoever wrote the link has made a mistake: the page shows without it.
  }
}
