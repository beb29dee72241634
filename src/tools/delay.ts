/** Resolves so many milliseconds later; with 0 in the next turn, after what the page has to do meanwhile. */
export function delay(milliseconds: number) {
  return new Promise<void>(resolve => setTimeout(resolve, milliseconds))
}
