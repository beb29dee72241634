/**
 * Decodes a store's message to its shoppers, which the backend sends as Base64 of UTF-8. Returns an empty
 * text if the message is invalid.
 */
export function decodeStoreMessage(base64?: string | null): string {
  try {
    const bytes = Uint8Array.from(atob(base64 ?? ''), letter => letter.charCodeAt(0))
    return new TextDecoder().decode(bytes).trim()
  } catch {
    return ''
  }
}
