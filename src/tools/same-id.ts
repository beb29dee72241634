/** Ids arrive as texts or as numbers, depending on who sends them: "12" is 12. */
export function sameId(a: string | number | null | undefined, b: typeof a): boolean {
  return a != null && b != null && String(a) === String(b)
}
