/** Whether a gift card may be worth that much: whole steps of a dollar from the least. */
export function isValidGiftPrice(text: string, least: number, most: number): boolean {
  const price = Number(text)
  return text.trim() !== '' && price >= least && price <= most && Number.isInteger(price - least)
}
