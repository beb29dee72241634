/** Tells one page load from another in the statistics; nothing secret depends on it. */
export function newGuid(): string {
  const block = () =>
    Math.floor((1 + Math.random()) * 0x10000)
      .toString(16)
      .slice(-4)
  return 'xx-x-x-x-xxx'.replace(/x/g, block)
}
