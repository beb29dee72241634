import { lateClass } from './late-class'

/** This class loads late, because few merchants' pages use it. */
export const Cube = lateClass(
  async () => (await import('./cube')).Cube,
  ['addSlide', 'slideBack', 'slideNext'],
)
