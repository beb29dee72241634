import { messages } from '../../../common/message-service'
import { shellPlugin } from '../../../outside/native-shell'
import { listenToBackButton } from './back-button'
import { replaceWindowOpen } from './in-app-browser'
import { letPhoneScrollToFields } from './let-phone-scroll-to-fields'
import { catchTapsOnOutsideLinks } from './links-outside-app'
import { NativeDialogService } from './native-dialog-service'
import { nativeShell } from './native-shell-service'
import { offlineService } from './offline-service'

/**
 * Connects the app with the phone's functions, like its dialogs and its back button. Called at the app's
 * start. Does nothing in a browser.
 */
export function connectPhoneFunctions() {
  const shell = nativeShell()
  if (!shell.isPhone()) return
  const dialogs = shellPlugin('dialogs')
  if (dialogs) messages().initWith(new NativeDialogService(dialogs))
  if (shell.isAndroid()) listenToBackButton()
  offlineService().init()
  // On most screens only our page scrolls to a focused field. If the phone did too, they would scroll past it.
  shell.disableKeyboardScroll(true)
  letPhoneScrollToFields()
  // An iPhone's keyboard for numbers has no key that closes it. This bar has the button "Done".
  shell.hideKeyboardAccessoryBar(false)
  replaceWindowOpen()
  catchTapsOnOutsideLinks()
  // After this time the app has drawn its first screen, and the splash screen can go.
  setTimeout(() => shell.hideSplash(), 500)
}
