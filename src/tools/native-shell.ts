/** Whether this page runs in the phone app. Its native shell sets this global before our scripts run. */
export function hasNativeShell(): boolean {
  return 'nativeShell' in globalThis
}
