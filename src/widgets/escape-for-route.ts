/** Escapes only those characters that would end or change a parameter in a route. */
export function escapeForRoute(text: string): string {
  return text.replace(/[&?#]|%(?=[\da-f]{2})/gi, encodeURIComponent)
}
