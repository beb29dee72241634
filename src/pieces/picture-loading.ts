/** So long, in ms, the line is left to the pictures in sight and to all else that a first screen needs. */
const FIRST_SCREEN = 3000

let current: 'lazy' | 'eager' | undefined

/**
 * The `loading` of a picture that may be out of sight. A while after the first one was drawn all come at
 * once, so that nobody who scrolls on has to wait for them.
 */
export function pictureLoading(): 'lazy' | 'eager' {
  if (current) return current
  const page = document
  setTimeout(() => {
    current = 'eager'
    // A merchant's page has lazy pictures of its own.
    const waiting = page.querySelectorAll<HTMLImageElement>('.pm-view img[loading="lazy"]')
    for (const picture of waiting) picture.loading = 'eager'
  }, FIRST_SCREEN)
  current = 'lazy'
  return current
}
