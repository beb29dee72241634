/** Offer types arrive as "pick_up" and as "pickup"; this is how they are shown and compared. */
export function offerType(type?: string | null): string {
  return (type ?? '').replaceAll('_', '').toLowerCase()
}
