/** Whether this page runs in the phone app's native shell, which sets its global before our scripts run. */
export function hasNativeShell(): boolean {
  return 'nativeShell' in globalThis
}
