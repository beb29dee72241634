import { lateClass } from './late-class'

/** Few merchants' pages have a cube. */
export const Cube = lateClass(
  async () => (await import('./cube')).Cube,
  ['addSlide', 'slideBack', 'slideNext'],
)
