import { messages } from '../../../common/message-service'
import { shellPlugin } from '../../../outside/native-shell'
import { dismissTopLayer } from '../../../pieces/layer'
import { undoLastStep } from '../../../pieces/step-back'
import { inBackground } from '../../../tools/in-background'
import { joinRepeatedCalls } from '../../../tools/join-repeated-calls'
import { appRouter } from '../app-router'
import { productsNavigation } from '../browse/products-navigation'

const HOME_SCREENS: readonly string[] = ['core', 'core.views']

/**
 * From now on, Android's back button closes the pop-up or other layer that covers the screen. Without one, the
 * button undoes the last step on the screen, or else leads back. On the home screen, it asks whether to exit the app.
 */
export function listenToBackButton() {
  shellPlugin('backButton')?.onPress(() => {
    // For a layer that can't be closed, like the age check, `dismissTopLayer` also returns true: the button
    // then does nothing.
    if (dismissTopLayer() || undoLastStep()) return
    const { current, historyEntries } = appRouter()
    if (!current || current === historyEntries[0] || HOME_SCREENS.includes(current.name))
      inBackground(confirmExit())
    else productsNavigation().goBack()
  })
}

const confirmExit = joinRepeatedCalls(async () => {
  if (await messages().confirm('Are you sure you want to exit the app?'))
    shellPlugin('backButton')?.exitApp()
})
