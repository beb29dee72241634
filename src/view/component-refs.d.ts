import 'preact'

/**
 * Preact gives a component its `ref` as one of its properties, and never sets it to the component. Code that waits
 * for such a ref would silently never run, so the compiler refuses `<OrderHistory ref={…} />`. On elements like
 * `<div>`, a ref works.
 */
declare module 'preact' {
  namespace JSX {
    interface IntrinsicClassAttributes<T> {
      ref?: never
    }
  }
}
