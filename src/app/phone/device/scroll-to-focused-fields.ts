import { phoneStates } from '../phone-states'
import { nativeShell } from './native-shell-service'

/** Screens with a field at their end, which the phone's keyboard would cover. */
const TYPED_IN: readonly string[] = ['chat', 'profile', 'singleEvent']

/** Has the phone bring a field into sight on those screens, and in each form that lies over another one. */
export function scrollToFocusedFields() {
  let isMade = false
  const make = (target?: Element) => {
    const form = target?.closest('.pm-layer')?.querySelector('input, textarea')
    const isWanted = Boolean(form) || TYPED_IN.includes(phoneStates().current?.name ?? '')
    if (isWanted === isMade) return
    isMade = isWanted
    nativeShell().disableKeyboardScroll(!isWanted)
  }
  phoneStates().onStateChange(() => make())
  // What opens takes the focus, before any field is tapped, and gives it back.
  document.addEventListener('focusin', ({ target }) => make(target as Element))
}
