/** An id for a call between windows: 1 to 8 hexadecimal digits. */
export function generateUniqueId(): string {
  return Math.floor(Math.random() * 2 ** 32).toString(16)
}
