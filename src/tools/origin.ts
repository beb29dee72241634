/**
 * The origin of an address. Always compare origins, not the beginnings of addresses:
 * "https://shop.example.evil.example" begins like "https://shop.example".
 */
export function originOf(address: string, base?: string): string | undefined {
  try {
    const { origin } = new URL(address, base)
    return origin === 'null' ? undefined : origin
  } catch {
    return undefined
  }
}
