/** A text that stands in a route as it is, but for what would cut it short or change it. */
export function escapeForRoute(text: string): string {
  return text.replace(/[&?#]|%(?=[\da-f]{2})/gi, encodeURIComponent)
}
