declare global {
  interface WindowEventMap {
    /** Takes the place of `popstate` after a step that is hidden from the site's router. */
    pm_step: PopStateEvent
  }
}

/** After each step back or forward in the browser's history, there is one of these events. */
export const STEP_EVENTS = ['popstate', 'pm_step'] as const

/** Calls the listener after each step back or forward in the browser's history. */
export function onStep(listener: (event: PopStateEvent) => void) {
  for (const type of STEP_EVENTS) addEventListener(type, listener)
}
