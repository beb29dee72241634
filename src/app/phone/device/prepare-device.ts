import { messages } from '../../../common/message-service'
import { shellPlugin } from '../../../outside/native-shell'
import { answerBackButton } from './back-button'
import { openPagesInAppBrowser } from './in-app-browser'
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
  // An iPhone's keyboard for numbers has no key that closes it. This bar has the button "Done".
  shell.hideKeyboardAccessoryBar(false)
  openPagesInAppBrowser()
  openLinksOutsideApp()
  // After this time the app has drawn its first screen, and the splash screen can go.
  setTimeout(() => shell.hideSplash(), 500)
}
