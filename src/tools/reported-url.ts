import type { PublicText } from './public-text'

/** The hash, and each parameter except those that name what a page shows ("product-id=12") or a campaign. */
const UNREPORTED_PARTS = /#.*|[?&](?!([\w-]+-id|utm_\w+|gclid)=)[^?&#]*/gs

/**
 * A page's URL for analytics and statistics, without the parts that can hold what a shopper has searched, or an
 * email address.
 */
export function reportedUrl(url: string): PublicText {
  return url.replace(UNREPORTED_PARTS, '').replace(/^([^?&]*)&/, '$1?') as PublicText
}

/** A copy of the fields of a report, with `reportedUrl` in place of each URL. */
export function withReportedUrls(fields: object): object {
  return JSON.parse(JSON.stringify(fields), (_, value) =>
    /^https?:/.test(value) ? reportedUrl(value) : value,
  )
}
