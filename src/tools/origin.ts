/**
 * The origin of an address. Hosts are always compared by it: "https://shop.example.evil.example"
 * begins like "https://shop.example".
 */
export function originOf(address: string, base?: string): string | undefined {
  try {
    const { origin } = new URL(address, base)
    return origin === 'null' ? undefined : origin
  } catch {
    return undefined
  }
}
