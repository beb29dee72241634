import type { PublicText } from './public-text'

/** Parameters that say what a page shows, like "product-id=12", or which campaign has led to it. */
const REPORTED_PARAMETER = /^([\w-]+-id|utm_\w+|gclid)=/

/**
 * A page's URL for analytics and statistics, without its hash and most of its query: they can hold what a shopper
 * has searched, or an email address.
 */
export function reportedUrl(url: string): PublicText {
  const [page, query = ''] = url.replace(/#.*/s, '').split('?')
  const parameters = query.split('&').filter(parameter => REPORTED_PARAMETER.test(parameter))
  return [page, parameters.join('&')].filter(Boolean).join('?') as PublicText
}

/** A copy of the fields of a report, with `reportedUrl` in place of each URL. */
export function withReportedUrls(fields: object): object {
  return JSON.parse(JSON.stringify(fields), (_, value) =>
    /^https?:/.test(value) ? reportedUrl(value) : value,
  )
}
