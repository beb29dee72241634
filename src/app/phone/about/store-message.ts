/** What a store says of itself. It comes in Base64, as UTF-8; what can't be read is left out. */
export function decodeStoreMessage(base64?: string | null): string {
  try {
    const bytes = Uint8Array.from(atob(base64 ?? ''), letter => letter.charCodeAt(0))
    return new TextDecoder().decode(bytes).trim()
  } catch {
    return ''
  }
}
