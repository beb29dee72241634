import { reloadAfterSignOut } from '../page/reload-after-sign-out'
import { provideWebStorage } from '../web-storage-provider'
import { answerSdkCalls } from './answer-sdk-calls'

/**
 * Lets one of our pages run by itself, without a merchant's page around it. The page then answers its own
 * calls, which otherwise go to the merchant's page.
 */
export function setUpStandalonePage() {
  answerSdkCalls()
  provideWebStorage()
  reloadAfterSignOut()
}
