import { provideWebStorage } from '../web-storage-provider'
import { answerSdkCalls } from './answer-sdk-calls'

/**
 * Lets one of our pages work that is opened by itself, without a merchant's page around it. The page then
 * answers the calls that it would send to the merchant's page.
 */
export function answerOwnCalls() {
  answerSdkCalls()
  provideWebStorage()
}
