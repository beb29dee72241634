import { messages } from '../../../common/message-service'
import { shellPlugin } from '../../../outside/native-shell'
import { answerBackButton } from './back-button'
import { useInAppBrowser } from './in-app-browser'
import { openLinksOutsideApp } from './links-outside-app'
import { NativeDialogService } from './native-dialog-service'
import { nativeShell } from './native-shell-service'
import { offline } from './offline-service'
import { scrollToFocusedFields } from './scroll-to-focused-fields'

/** Connects the app with the phone's functions, at the app's start. Does nothing in a browser. */
export function prepareDevice() {
  const shell = nativeShell()
  if (!shell.isPhone()) return
  const dialogs = shellPlugin('dialogs')
  if (dialogs) messages().initWith(new NativeDialogService(dialogs))
  if (shell.isAndroid()) answerBackButton()
  offline().init()
  // If both the phone and the page scrolled to a focused field, they would scroll past it.
  shell.disableKeyboardScroll(true)
  scrollToFocusedFields()
  shell.hideKeyboardAccessoryBar(false)
  useInAppBrowser()
  openLinksOutsideApp()
  // By then the app shows its first screen.
  setTimeout(() => shell.hideSplash(), 500)
}
