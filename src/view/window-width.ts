let currentWidth = innerWidth
addEventListener('resize', () => {
  currentWidth = innerWidth
})

/**
 * The window's width, for views while they are drawn. Reading `innerWidth` there would make the browser
 * lay out all changes so far.
 */
export function windowWidth(): number {
  return currentWidth
}
