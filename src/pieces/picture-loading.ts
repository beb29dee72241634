import { waitAtMost } from '../tools/wait-at-most'

/** In ms: how long pictures out of view wait, so that the pictures in view load sooner. */
const HIDDEN_PICTURES_DELAY_MS = 3000
/** How many pictures out of view load at once. More of them would hold up the next page if the shopper goes there. */
const PICTURES_AT_A_TIME = 3
/** In ms: a picture that takes longer, or was removed, doesn't hold up the others. */
const PICTURE_TIMEOUT_MS = 10_000

/** Whether pictures out of view are loading, or are about to. */
let isLoading = false

/**
 * The `loading` attribute for pictures that may be out of view. At first, only the pictures in or near the view
 * load. After some seconds the others load, too, a few at a time, so that shoppers don't have to wait while they
 * scroll.
 */
export function pictureLoading(): 'lazy' {
  if (!isLoading) {
    isLoading = true
    const page = document
    setTimeout(() => void loadHiddenPictures(page), HIDDEN_PICTURES_DELAY_MS)
  }
  return 'lazy'
}

async function loadHiddenPictures(page: Document) {
  await Promise.all(Array.from({ length: PICTURES_AT_A_TIME }, () => loadOneByOne(page)))
  // For pictures that are drawn later, `pictureLoading` starts this again.
  isLoading = false
}

async function loadOneByOne(page: Document) {
  for (;;) {
    // Only our own pictures: a merchant's page may have other lazy pictures, which stay lazy.
    const picture = page.querySelector<HTMLImageElement>('.pm-view img[loading="lazy"]')
    if (!picture) return
    const loaded = new Promise(done => {
      picture.addEventListener('load', done, { once: true })
      picture.addEventListener('error', done, { once: true })
    })
    picture.setAttribute('loading', 'eager')
    if (!picture.complete) await waitAtMost(PICTURE_TIMEOUT_MS, loaded)
  }
}
