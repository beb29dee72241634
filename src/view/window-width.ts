let width = innerWidth
addEventListener('resize', () => {
  width = innerWidth
})

/** For views while they are drawn: a browser that is asked itself lays out what has changed until then. */
export function windowWidth(): number {
  return width
}
