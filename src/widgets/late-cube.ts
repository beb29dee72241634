import { lateClass } from './late-class'

/** Few merchants' pages use this class. */
export const Cube = lateClass(
  async () => (await import('./cube')).Cube,
  ['addSlide', 'slideBack', 'slideNext'],
)
