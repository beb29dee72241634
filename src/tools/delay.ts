/** Resolves after the given time. With 0 milliseconds the browser first finishes its pending work. */
export function delay(milliseconds: number) {
  return new Promise<void>(resolve => setTimeout(resolve, milliseconds))
}
