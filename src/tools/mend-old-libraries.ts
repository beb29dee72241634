/*
 * Old libraries on merchants' pages, like Prototype and MooTools, replace functions of the browser by their own,
 * which can do less. This adds what our scripts need, and keeps what the site's scripts know.
 */

function mendOldLibraries() {
  const { from } = Array
  if (!from([0], () => 1)[0])
    Array.from = (items: ArrayLike<unknown>, map?: (item: unknown, index: number) => unknown) =>
      map ? [...from(items)].map(map) : from(items)

  try {
    new Image().remove()
  } catch {
    // Their function throws for an element that isn't in a page, and returns the element.
    HTMLElement.prototype.remove = function () {
      this.replaceWith()
      return this
    }
  }
}

mendOldLibraries()
// A library can also run after our script.
for (const moment of ['DOMContentLoaded', 'load']) addEventListener(moment, mendOldLibraries)

export {}
