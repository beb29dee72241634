import { lazyClass } from './lazy-class'

/** A carousel. Its script loads when a merchant's page first uses the class, because few pages do. */
export const Cube = lazyClass(
  async () => (await import('./cube')).Cube,
  ['addSlide', 'slideBack', 'slideNext'],
)
