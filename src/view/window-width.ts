let currentWidth = innerWidth
addEventListener('resize', () => {
  currentWidth = innerWidth
})

/**
 * The window's width, for views while they are drawn. Reading `innerWidth` at that time is slow, because the
 * browser then calculates the layout of the page first.
 */
export function windowWidth(): number {
  return currentWidth
}
