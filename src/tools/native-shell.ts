/** The phone app's shell puts its global into the page before any script of ours runs. */
export function hasNativeShell(): boolean {
  return 'nativeShell' in globalThis
}
