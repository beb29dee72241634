/** The part of an order's id that shoppers and stores tell each other. */
export function shortId(id?: string | null): string | undefined {
  return id?.slice(0, 8)
}
