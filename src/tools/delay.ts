/** Resolves after the given time. With 0 milliseconds the browser can do other work in between. */
export function delay(milliseconds: number) {
  return new Promise<void>(resolve => setTimeout(resolve, milliseconds))
}
