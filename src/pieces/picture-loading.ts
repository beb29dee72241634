/** In ms: how long pictures out of view wait, so that the pictures in view load sooner. */
const HIDDEN_PICTURES_DELAY_MS = 3000

let loadingAttribute: 'lazy' | 'eager' | undefined

/**
 * The `loading` attribute for pictures that may be out of view. At first, only the pictures in or near the view
 * load. After some seconds all others load, too, so that shoppers don't have to wait while they scroll.
 */
export function pictureLoading(): 'lazy' | 'eager' {
  if (loadingAttribute) return loadingAttribute
  const page = document
  setTimeout(() => {
    loadingAttribute = 'eager'
    // Changes only our own pictures: a merchant's page may have other lazy pictures, which stay lazy.
    const waiting = page.querySelectorAll<HTMLImageElement>('.pm-view img[loading="lazy"]')
    for (const picture of waiting) picture.loading = 'eager'
  }, HIDDEN_PICTURES_DELAY_MS)
  loadingAttribute = 'lazy'
  return loadingAttribute
}
