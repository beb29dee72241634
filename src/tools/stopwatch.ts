/**
 * Returns a function that tells how many ms have passed since this call, or more. It reads two clocks: somebody
 * can set the device's clock back, and `performance.now()` stands still while some devices sleep.
 */
export function startStopwatch(): () => number {
  const date = Date.now()
  const uptime = performance.now()
  return () => Math.max(Math.abs(Date.now() - date), performance.now() - uptime)
}
