let width = innerWidth
addEventListener('resize', () => {
  width = innerWidth
})

/**
 * The window's width, for views while they are drawn. Reading `innerWidth` there would make the browser
 * lay out all changes so far.
 */
export function windowWidth(): number {
  return width
}
