/** A random id for a page load, used in statistics. It isn't random enough for secrets. */
export function newGuid(): string {
  const block = () =>
    Math.floor((1 + Math.random()) * 0x10000)
      .toString(16)
      .slice(-4)
  return 'xx-x-x-x-xxx'.replace(/x/g, block)
}
