import { appRouter } from '../app-router'
import { nativeShell } from './native-shell-service'

/** At the end of these screens is a field, which the phone's keyboard would cover. */
const SCREENS_WITH_FIELD_AT_END: readonly string[] = ['chat', 'profile', 'singleEvent']

/**
 * From now on, the phone itself scrolls to a focused field where its keyboard would cover the field: at the
 * end of some screens, and in forms that open over a screen.
 */
export function letPhoneScrollToFields() {
  let phoneScrolls = false
  const update = (target?: Element) => {
    const form = target?.closest('.pm-layer')?.querySelector('input, textarea')
    const shouldScroll =
      Boolean(form) || SCREENS_WITH_FIELD_AT_END.includes(appRouter().current?.name ?? '')
    if (shouldScroll === phoneScrolls) return
    phoneScrolls = shouldScroll
    nativeShell().disableKeyboardScroll(!shouldScroll)
  }
  appRouter().onStateChange(() => update())
  // The focus moves whenever a form opens or closes over the screen.
  document.addEventListener('focusin', ({ target }) => update(target as Element))
}
