/**
 * What the unit tests' document lacks because it lays nothing out: there, nothing is ever resized,
 * scrolled or in sight, and nobody has asked for anything of the screen.
 */
class NothingSeen {
  observe() {}
  unobserve() {}
  disconnect() {}
}

if (typeof document !== 'undefined') {
  Object.assign(globalThis, {
    ResizeObserver: NothingSeen,
    IntersectionObserver: NothingSeen,
    matchMedia: () => ({ matches: false }),
  })
  Element.prototype.scrollTo = () => {}
}
