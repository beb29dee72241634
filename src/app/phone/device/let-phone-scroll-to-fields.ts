import { appNavigation } from '../phone-states'
import { nativeShell } from './native-shell-service'

/** Screens with a field at their end, which the phone's keyboard would cover. */
const SCREENS_WITH_FIELD_AT_END: readonly string[] = ['chat', 'profile', 'singleEvent']

/**
 * From now on, the phone scrolls to a focused field on these screens and in forms that open over any screen.
 * On all other screens, only our page scrolls.
 */
export function letPhoneScrollToFields() {
  let phoneScrolls = false
  const update = (target?: Element) => {
    const form = target?.closest('.pm-layer')?.querySelector('input, textarea')
    const shouldScroll =
      Boolean(form) || SCREENS_WITH_FIELD_AT_END.includes(appNavigation().current?.name ?? '')
    if (shouldScroll === phoneScrolls) return
    phoneScrolls = shouldScroll
    nativeShell().disableKeyboardScroll(!shouldScroll)
  }
  appNavigation().onStateChange(() => update())
  // A form takes the focus when it opens, and gives it back when it closes.
  document.addEventListener('focusin', ({ target }) => update(target as Element))
}
