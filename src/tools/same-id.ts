/** Whether two ids are equal. The backend sends them as texts or as numbers: "12" equals 12. */
export function sameId(a: string | number | null | undefined, b: typeof a): boolean {
  return a != null && b != null && String(a) === String(b)
}
