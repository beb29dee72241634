import { lazyClass } from './lazy-class'

/** A carousel. It loads when a merchant's page first uses it, because few pages do. */
export const Cube = lazyClass(
  async () => (await import('./cube')).Cube,
  ['addSlide', 'slideBack', 'slideNext'],
)
