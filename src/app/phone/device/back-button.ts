import { messages } from '../../../common/message-service'
import { shellPlugin } from '../../../outside/native-shell'
import { dismissTopLayer } from '../../../pieces/layer'
import { inBackground } from '../../../tools/in-background'
import { singleFlight } from '../../../tools/single-flight'
import { productsNavigation } from '../browse/products-navigation'
import { phoneStates } from '../phone-states'

const HOME: readonly string[] = ['core', 'core.views']

/** The button with which Android goes back: closes, leads back, and at last out of the app. */
export function answerBackButton() {
  shellPlugin('backButton')?.onPress(() => {
    // What covers the app and can't be closed keeps her there.
    if (dismissTopLayer()) return
    const { current, visits } = phoneStates()
    if (!current || current === visits[0] || HOME.includes(current.name)) inBackground(leave())
    else productsNavigation().goBack()
  })
}

const leave = singleFlight(async () => {
  if (await messages().confirm('Are you sure you want to exit the app?'))
    shellPlugin('backButton')?.exitApp()
})
