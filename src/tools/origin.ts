/**
 * The origin of a URL. Always compare origins, not the beginnings of URLs:
 * "https://shop.example.evil.example" begins like "https://shop.example".
 */
export function originOf(url: string, base?: string): string | undefined {
  try {
    const { origin } = new URL(url, base)
    return origin === 'null' ? undefined : origin
  } catch {
    return undefined
  }
}
