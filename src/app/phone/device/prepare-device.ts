import { messages } from '../../../common/message-service'
import { shellPlugin } from '../../../outside/native-shell'
import { answerBackButton } from './back-button'
import { useInAppBrowser } from './in-app-browser'
import { openLinksOutsideApp } from './links-outside-app'
import { NativeDialogService } from './native-dialog-service'
import { nativeShell } from './native-shell-service'
import { offline } from './offline-service'
import { scrollToFocusedFields } from './scroll-to-focused-fields'

/** Makes the phone and the app one thing. Once a page, and in a browser not at all. */
export function prepareDevice() {
  const shell = nativeShell()
  if (!shell.isPhone()) return
  const dialogs = shellPlugin('dialogs')
  if (dialogs) messages().initWith(new NativeDialogService(dialogs))
  if (shell.isAndroid()) answerBackButton()
  offline().init()
  // Both the phone and the page would bring a focused field into sight, and so out of it.
  shell.disableKeyboardScroll(true)
  scrollToFocusedFields()
  shell.hideKeyboardAccessoryBar(false)
  useInAppBrowser()
  openLinksOutsideApp()
  // By then the app has something to show.
  setTimeout(() => shell.hideSplash(), 500)
}
