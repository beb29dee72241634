/** Creates a random id, for example for a call between windows. */
export function generateUniqueId(): string {
  return Math.floor(Math.random() * 2 ** 32).toString(16)
}
