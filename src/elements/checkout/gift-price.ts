/** Whether a gift card can have this value: from `least` to `most`, in steps of a dollar. */
export function isValidGiftCardValue(text: string, least: number, most: number): boolean {
  const price = Number(text)
  return text.trim() !== '' && price >= least && price <= most && Number.isInteger(price - least)
}
